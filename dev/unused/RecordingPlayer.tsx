/*
 * Plays one recording in a pill-shaped row with a button and a slider. useSound holds the playback
 * state, and its phase decides which controls appear. The slider and the button both act on that
 * same sound.
 */
import { StyleSheet, View } from 'react-native';
import { SeekBar } from '@/core/media/audio/SeekBar';
import { SoundButton } from '@/core/media/audio/SoundButton';
import { SoundFailure } from '@/core/media/audio/SoundFailure';
import { formatPosition, type Position } from '@/core/media/audio/SoundTime';
import { useSound } from '@/core/media/audio/useSound';
import { radius, space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';

/** The duration, then the position once a second has played. */
function Time({ positionMs, lengthMs }: Position) {
  // With a length of 12000 ms, a position of 400 shows the length, and a position of 1000 shows
  // the position.
  return <Text type="note">{formatPosition(positionMs < 1000 ? lengthMs : positionMs)}</Text>;
}

/** A player without speed and download buttons. It continues from the position of the slider. */
export function RecordingPlayer({ uri }: { uri: string }) {
  const { accent, fill } = useTheme();
  const { viewRef, phase, positionMs, lengthMs, toggle, seek } = useSound(uri);
  // Seeks before it toggles, so that a paused sound resumes at the new position. In any other
  // phase it only seeks, since a toggle isn't meant to start playback there.
  const playFrom = (toMs: number) => {
    seek(toMs);
    if (phase === 'paused') toggle();
  };

  // The two choices are independent: while loading, the spinner replaces only the button and the
  // slider stays. After a failure the button stays, and the message replaces the slider.
  return (
    <View ref={viewRef} style={[styles.pill, { backgroundColor: fill }]}>
      {phase === 'loading' ? (
        <Spinner style={styles.spinner} />
      ) : (
        <SoundButton phase={phase} onPress={toggle} color={accent} />
      )}
      {phase === 'failed' ? (
        <SoundFailure />
      ) : (
        <SeekBar positionMs={positionMs} lengthMs={lengthMs} onSeek={playFrom} Time={Time} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pill: { flexDirection: 'row', alignItems: 'center', paddingRight: space.l, borderRadius: radius.round },
  spinner: { width: MIN_TOUCH_SIZE, height: MIN_TOUCH_SIZE },
});
