import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { device } from '@/platform/device';
import { color } from '../theme/color';
import { calm, isLessMotion } from '../theme/motion';
import { radius, wp } from '../theme/size';

type Props = { progress: number; tint?: string; style?: StyleProp<ViewStyle> };

/** A choice's part of the votes, from 0 to 1. It fills the room that its row leaves. */
export function VoteBar({ progress, tint = color.success, style }: Props) {
  const [scaleX] = useState(() => new Animated.Value(progress));
  const shown = useRef(progress);

  useEffect(() => {
    if (shown.current === progress) return;
    shown.current = progress;
    Animated.timing(scaleX, {
      toValue: progress,
      duration: isLessMotion() ? 0 : calm,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: device.os !== 'web',
    }).start();
  }, [progress, scaleX]);

  return (
    <View style={[styles.track, style]}>
      <Animated.View style={[styles.bar, { backgroundColor: tint, transform: [{ scaleX }] }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flex: 1, height: wp(8), borderRadius: radius.round, overflow: 'hidden', backgroundColor: '#DEDEDE' },
  bar: { flex: 1, transformOrigin: 'left' },
});
