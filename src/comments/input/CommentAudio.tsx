import { StyleSheet, View } from 'react-native';
import recording from '@/assets/animations/recording.json';
import { useVoiceRecorder } from '@/core/media/audio/useVoiceRecorder';
import { minutesAndSeconds } from '@/core/format/dates';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Animation } from '@/core/ui/Animation';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { styles as shared } from './styles';

/** Starts recording when it mounts. */
export function CommentAudio({ onEnd }: { onEnd: (note?: MediaFile) => void }) {
  const { seconds, stop, discard } = useVoiceRecorder({
    startsAtOnce: true,
    onEnd: (end) => onEnd(end.status === 'kept' ? end.note : undefined),
  });
  return <RecorderControls seconds={seconds} onStop={stop} onDiscard={discard} />;
}

type Props = { seconds: number; onStop: () => void; onDiscard: () => void };

export function RecorderControls({ seconds, onStop, onDiscard }: Props) {
  const { fill, danger, accent } = useTheme();
  const inLanguage = useInLanguage();
  return (
    <>
      <View style={[shared.wide, shared.pill, { backgroundColor: fill }]}>
        <Text style={styles.time} role="timer">
          {seconds ? minutesAndSeconds(seconds) : '00:00'}
        </Text>
        <View style={styles.middle}>
          <Animation source={recording} loop style={styles.bars} />
        </View>
        <IconButton name="trash-2" color={danger} label={inLanguage('Supprimer', 'Delete')} onPress={onDiscard} />
      </View>
      <IconButton set="Ionicons" name="stop" color={accent} label={inLanguage('Arrêter', 'Stop')} onPress={onStop} />
    </>
  );
}

const styles = StyleSheet.create({
  time: { marginLeft: space.m, marginRight: space.xs, fontVariant: ['tabular-nums'] },
  middle: { flex: 1, alignItems: 'center' },
  bars: { width: '100%', maxWidth: 90 },
});
