import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { device } from '@/platform/device';
import { usePrefersReducedMotion } from '../theme/motion';

const slide = device.os === 'android' ? 'slide_from_right' : 'default';

/** The options of every stack. Screens have their own header. */
export function useStackOptions(): NativeStackNavigationOptions {
  return { headerShown: false, animation: usePrefersReducedMotion() ? 'fade' : slide };
}
