import LottieView, { type AnimationObject } from 'lottie-react-native';
import type { StyleProp, ViewStyle } from 'react-native';
import { usePrefersReducedMotion } from '../theme/motion';

export type AnimationProps = {
  /** An imported file of `assets/animations`. */
  source: AnimationObject;
  /** Repeats the animation, unless the user prefers reduced motion. */
  loop?: boolean;
  /** Set the width here; the height follows from it. */
  style?: StyleProp<ViewStyle>;
};

/** A Lottie animation that plays when it mounts. Screen readers skip it. */
export function Animation({ source, loop = false, style }: AnimationProps) {
  const prefersReducedMotion = usePrefersReducedMotion();
  return (
    <LottieView
      aria-hidden
      source={source}
      autoPlay
      loop={loop && !prefersReducedMotion}
      style={[{ aspectRatio: source.w / source.h }, style]}
    />
  );
}
