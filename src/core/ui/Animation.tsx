import LottieView, { type AnimationObject } from 'lottie-react-native';
import type { StyleProp, ViewStyle } from 'react-native';

export type AnimationProps = {
  /** A file of `assets/animations`, imported. */
  source: AnimationObject;
  /** Once, unless it loops. */
  loop?: boolean;
  /** Its width; the height follows. */
  style?: StyleProp<ViewStyle>;
};

/** A drawn animation that plays as soon as it is shown. It says nothing to a screen reader. */
export function Animation({ source, loop = false, style }: AnimationProps) {
  return (
    <LottieView
      aria-hidden
      source={source}
      autoPlay
      loop={loop}
      style={[{ aspectRatio: source.w / source.h }, style]}
    />
  );
}
