import { BackHandler } from 'react-native';
import type { Remove } from '@/platform/remove';

/** The system's back button, which then does nothing else. */
export function onBack(listener: () => void): Remove {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    listener();
    return true;
  });
  return () => subscription.remove();
}
