import { StyleSheet, View } from 'react-native';
import { radius, wp } from '../../theme/size';
import type { Position } from './SoundTime';

export const THUMB = wp(12);

type Props = Position & { color: string; rest?: string };

/** A progress bar with a thumb. `color` is for the played part, `rest` for the remaining one. */
export function Track({ positionMs, lengthMs, color, rest = 'lightgray' }: Props) {
  const played = lengthMs > 0 ? Math.min(positionMs / lengthMs, 1) : 0;
  return (
    <View style={styles.track}>
      <View style={[styles.line, styles.before, { flex: played, backgroundColor: color }]} />
      <View style={[styles.thumb, { backgroundColor: color }]} />
      <View style={[styles.line, styles.after, { flex: 1 - played, backgroundColor: rest }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', alignItems: 'center', pointerEvents: 'none' },
  line: { height: wp(3), borderRadius: radius.round },
  // Both lines end behind the thumb.
  before: { marginRight: -THUMB / 2, minWidth: THUMB / 2 },
  after: { marginLeft: -THUMB / 2, minWidth: THUMB / 2 },
  thumb: { width: THUMB, height: THUMB, borderRadius: radius.round, zIndex: 1 },
});
