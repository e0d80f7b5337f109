import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useInLanguage } from '@/i18n/i18n';
import { space, MIN_TOUCH_SIZE, wp } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { formatPosition, type Position, SoundTime } from './SoundTime';
import { THUMB, Track } from './Track';

const STEP_MS = 5000;
const actions = [{ name: 'increment' }, { name: 'decrement' }];

type Props = Position & {
  onSeek: (positionMs: number) => void;
  /** Shows the time in another format. */
  Time?: ComponentType<Position>;
};

/**
 * Shows the time and a slider, which moves below the time in a narrow row. Both follow the finger, and `onSeek` is
 * called when the finger is lifted. A vertical movement scrolls the list.
 */
export function SeekBar({ positionMs, lengthMs, onSeek, Time = SoundTime }: Props) {
  const inLanguage = useInLanguage();
  const { accent } = useTheme();
  const [width, setWidth] = useState(0);
  const [draggedMs, setDraggedMs] = useState<number>();
  const shownMs = draggedMs ?? positionMs;

  const clampToLength = (ms: number) => Math.min(Math.max(ms, 0), lengthMs);
  const positionAt = ({ x }: { x: number }) => {
    const playedPart = (x - THUMB / 2) / (width - THUMB); // 0 and 1 are the outermost positions of the thumb's centre
    return clampToLength(playedPart * lengthMs);
  };
  const drag = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-4, 4])
    .failOffsetY([-8, 8])
    .onUpdate((finger) => setDraggedMs(positionAt(finger)))
    .onEnd((finger, isReleased) => isReleased && onSeek(positionAt(finger)))
    .onFinalize(() => setDraggedMs(undefined));
  const tap = Gesture.Tap()
    .runOnJS(true)
    .maxDistance(8)
    .onEnd((finger, isReleased) => isReleased && onSeek(positionAt(finger)));

  return (
    <View style={styles.bar}>
      <Time positionMs={shownMs} lengthMs={lengthMs} />
      <GestureDetector gesture={Gesture.Race(drag, tap)} touchAction="pan-y">
        <View
          accessible
          accessibilityRole="adjustable" // iOS ignores the role "slider"
          aria-label={inLanguage('Position dans l’audio', 'Position in the audio')}
          aria-valuemin={0}
          aria-valuemax={Math.floor(lengthMs / 1000)}
          aria-valuenow={Math.floor(shownMs / 1000)}
          aria-valuetext={formatPosition(shownMs)}
          accessibilityActions={actions}
          onAccessibilityAction={({ nativeEvent }) =>
            onSeek(clampToLength(positionMs + (nativeEvent.actionName === 'increment' ? STEP_MS : -STEP_MS)))
          }
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          style={styles.slider}
        >
          <Track positionMs={shownMs} lengthMs={lengthMs} color={accent} />
        </View>
      </GestureDetector>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flex: 1,
    minHeight: MIN_TOUCH_SIZE,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: space.s,
  },
  // High enough to touch. The negative margins limit its height in the layout to a line of text.
  slider: { flexGrow: 1, minWidth: wp(64), height: MIN_TOUCH_SIZE, marginVertical: -14, justifyContent: 'center' },
});
