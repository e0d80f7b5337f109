import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { device } from '@/platform/device';
import { color } from '../theme/color';
import { calm, prefersReducedMotion } from '../theme/motion';
import { radius, wp } from '../theme/size';

type Props = { progress: number; tint?: string; style?: StyleProp<ViewStyle> };

/** A choice's part of the votes, from 0 to 1. It fills the room that its row leaves. */
export function VoteBar({ progress, tint = color.success, style }: Props) {
  const [first] = useState(progress);
  const [hasMoved, setMoved] = useState(false);
  if (!hasMoved && progress !== first) setMoved(true);
  const look = [styles.bar, { backgroundColor: tint }];
  return (
    <View style={[styles.track, style]}>
      {hasMoved ? (
        <MovingBar from={first} to={progress} style={look} />
      ) : (
        <View style={[look, { transform: [{ scaleX: progress }] }]} />
      )}
    </View>
  );
}

/** Few polls are voted in while they are seen: the others need no animation. */
function MovingBar({ from, to, style }: { from: number; to: number; style: StyleProp<ViewStyle> }) {
  const [scaleX] = useState(() => new Animated.Value(from));
  useEffect(() => {
    Animated.timing(scaleX, {
      toValue: to,
      duration: prefersReducedMotion() ? 0 : calm,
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
