import { BackHandler } from 'react-native';
import type { Unsubscribe } from '@/platform/unsubscribe';

/** Of what lies over the screens. */
let above: (() => void) | undefined;

/**
 * The system's back button, which then does nothing else. The last who listens is asked; but a screen may come into
 * view beneath an open dialog, which has listened before it: `isAbove` goes first.
 */
export function onBack(listener: () => void, isAbove = false): Unsubscribe {
  if (isAbove) above = listener;
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    (above ?? listener)();
    return true;
  });
  return () => {
    subscription.remove();
    if (above === listener) above = undefined;
  };
}
