import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, ReduceMotion, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePrefersReducedMotion } from '@/core/theme/motion';
import { wp } from '@/core/theme/size';
import { useInLanguage } from '@/i18n/i18n';
import type { StoryClock } from './StoryClock';
import { useClockState } from './useStoryClock';

const TRACK = '#424242';

/** One progress bar per story. The bar of the visible story fills up. */
export function StoryBars({ clock, count }: { clock: StoryClock; count: number }) {
  const inLanguage = useInLanguage();
  const { top } = useSafeAreaInsets();
  const { index } = useClockState(clock);
  const position = `${index + 1} ${inLanguage('sur', 'of')} ${count}`;
  return (
    <View
      accessible
      role="img"
      aria-label={`${inLanguage('Statut', 'Story')} ${position}`}
      style={[styles.row, { top: top + wp(2) }]}
    >
      {Array.from({ length: count }, (_, bar) => (
        <View key={bar} style={styles.track}>
          {bar === index && <Fill clock={clock} />}
        </View>
      ))}
    </View>
  );
}

function Fill({ clock }: { clock: StoryClock }) {
  const { isRunning, elapsedMs, timing } = useClockState(clock);
  const reducesMotion = usePrefersReducedMotion();
  const filled = useSharedValue(0);

  useEffect(() => {
    const leftMs = timing.fillsMs - elapsedMs;
    filled.set(Math.min(1, elapsedMs / timing.fillsMs));
    if (!isRunning || leftMs <= 0 || leftMs === Infinity) return;
    const easing = reducesMotion ? Easing.steps(Math.ceil(leftMs / 1000)) : Easing.linear; // one step per second
    filled.set(withTiming(1, { duration: leftMs, easing, reduceMotion: ReduceMotion.Never }));
  }, [filled, isRunning, elapsedMs, timing, reducesMotion]);

  const width = useAnimatedStyle(() => ({ transform: [{ scaleX: filled.get() }] }));
  return <Animated.View style={[styles.fill, width]} />;
}

const styles = StyleSheet.create({
  row: { position: 'absolute', left: wp(5), right: wp(5), flexDirection: 'row', gap: 6, pointerEvents: 'none' },
  track: { flex: 1, height: 3, borderRadius: 2, backgroundColor: TRACK, overflow: 'hidden' },
  fill: { height: '100%', backgroundColor: '#F1F1F1', transformOrigin: 'left' },
});
