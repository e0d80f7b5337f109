import { type ComponentProps, useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { device } from '@/platform/device';
import { quick } from '../theme/motion';

/**
 * A view that appears softly. React Native's own animation does it: the larger library for gestures and moving lists
 * is loaded when somebody is signed in, and this is needed before.
 */
export function FadeIn({ style, ...props }: ComponentProps<typeof Animated.View>) {
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(opacity, { toValue: 1, duration: quick, useNativeDriver: device.os !== 'web' }).start();
  }, [opacity]);
  return <Animated.View {...props} style={[style, { opacity }]} />;
}
