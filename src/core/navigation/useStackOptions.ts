import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { device } from '@/platform/device';
import { usePrefersReducedMotion } from '../theme/motion';

const slide = device.os === 'android' ? 'slide_from_right' : 'default';

/** How the screens of every stack come and go. Each draws its own bar. */
export function useStackOptions(): NativeStackNavigationOptions {
  return { headerShown: false, animation: usePrefersReducedMotion() ? 'fade' : slide };
}
