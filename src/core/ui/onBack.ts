import { BackHandler } from 'react-native';
import type { Unsubscribe } from '@/platform/unsubscribe';

/** The listener of `OverlayHost`: one for all open overlays. */
let overlayListener: (() => void) | undefined;

/**
 * Replaces the default of the system's back button. Only the latest listener is called. A listener with `isOverlay`
 * comes first, since a screen may open behind a dialog and subscribe after it.
 */
export function onBack(listener: () => void, { isOverlay = false } = {}): Unsubscribe {
  if (isOverlay) overlayListener = listener;
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    (overlayListener ?? listener)();
    return true;
  });
  return () => {
    subscription.remove();
    if (overlayListener === listener) overlayListener = undefined;
  };
}
