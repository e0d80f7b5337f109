/*
 * Draws a poll choice's share as a tinted bar scaled horizontally inside a rounded track. A plain
 * view is enough until `progress` first differs from its value at mount. From then on
 * `AnimatedBar` takes over, starting at that first value and sliding to each new one.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { device } from '@/platform/device';
import { color } from '../theme/color';
import { SLIDE_MS, prefersReducedMotion } from '../theme/motion';
import { radius, wp } from '../theme/size';

type Props = { progress: number; tint?: string; style?: StyleProp<ViewStyle> };

/** The share of the votes for a choice, from 0 to 1, as a bar that fills the remaining width. */
export function VoteBar({ progress, tint = color.success, style }: Props) {
  const [initialProgress] = useState(progress);
  const [hasChanged, setChanged] = useState(false);
  // Setting state during render makes React render again at once, before children show the new
  // value unanimated. The `!hasChanged` check stops this from looping.
  if (!hasChanged && progress !== initialProgress) setChanged(true);
  const barStyle = [styles.bar, { backgroundColor: tint }];
  return (
    <View style={[styles.track, style]}>
      {hasChanged ? (
        <AnimatedBar from={initialProgress} to={progress} style={barStyle} />
      ) : (
        <View style={[barStyle, { transform: [{ scaleX: progress }] }]} />
      )}
    </View>
  );
}

/** Only mounted after the first change, since most polls never change while they are visible. */
function AnimatedBar({ from, to, style }: { from: number; to: number; style: StyleProp<ViewStyle> }) {
  const [scaleX] = useState(() => new Animated.Value(from));
  useEffect(() => {
    // `from` only counts at mount. Later changes reuse the same animated value, so a slide that is
    // interrupted continues from where the bar is.
    Animated.timing(scaleX, {
      toValue: to,
      duration: prefersReducedMotion() ? 0 : SLIDE_MS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: device.os !== 'web',
    }).start();
  }, [to, scaleX]);
  return <Animated.View style={[style, { transform: [{ scaleX }] }]} />;
}

const styles = StyleSheet.create({
  track: { flex: 1, height: wp(8), borderRadius: radius.round, overflow: 'hidden', backgroundColor: '#DEDEDE' },
  bar: { flex: 1, transformOrigin: 'left' },
});
