import LottieView, { type AnimationObject } from 'lottie-react-native';
import type { StyleProp, ViewStyle } from 'react-native';
import { usePrefersReducedMotion } from '../theme/motion';

export type AnimationProps = {
  /** A file of `assets/animations`, imported. */
  source: AnimationObject;
  /** Once, unless it loops; once too where the phone asks for less motion. */
  loop?: boolean;
  /** Its width; the height follows. */
  style?: StyleProp<ViewStyle>;
};

/** A drawn animation that plays as soon as it is shown. It says nothing to a screen reader. */
export function Animation({ source, loop = false, style }: AnimationProps) {
  const isLessMotion = usePrefersReducedMotion();
  return (
    <LottieView
      aria-hidden
      source={source}
      autoPlay
      loop={loop && !isLessMotion}
      style={[{ aspectRatio: source.w / source.h }, style]}
    />
  );
}
