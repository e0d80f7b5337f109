import { StyleSheet, View } from 'react-native';
import recording from '@/assets/animations/recording.json';
import { minutesAndSeconds } from '@/core/format/dates';
import { useVoiceRecorder } from '@/core/media/audio/useVoiceRecorder';
import { color } from '@/core/theme/color';
import { radius, space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Animation } from '@/core/ui/Animation';
import { Icon, type IconProps } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';

type Props = {
  /** Called once, when the recording has ended. Without a note if the user has discarded it or it has failed. */
  onEnd: (note?: MediaFile) => void;
};

/** The type and name by which the server and other phones recognise a voice note. */
const voiceNote = (uri: string): MediaFile => ({
  kind: 'audio',
  uri,
  name: 'audio',
  mimeType: 'audio/m4a',
  extension: 'm4a',
});

/** Replaces the composer's row, and starts to record when it is mounted. */
export function RecorderToolBar({ onEnd }: Props) {
  const inLanguage = useInLanguage();
  const { colors, byTheme } = useTheme();
  const { isRecording, seconds, stop, discard } = useVoiceRecorder({
    startsAtOnce: true,
    roundSeconds: Math.round,
    onEnd: (outcome) => {
      onEnd(outcome.status === 'kept' ? voiceNote(outcome.note.uri) : undefined);
      if (outcome.status === 'failed' || outcome.status === 'lost')
        showAlert(
          // French in both languages.
          "Microphone - erreur d'enregistrement",
          "Nous avons rencontré une erreur lors de l'enregistrement veuillez réessayer.",
        );
    },
  });

  return (
    <View style={styles.bar}>
      <View style={[styles.field, { backgroundColor: colors.backgroundColor }]}>
        <DeleteVoiceButton label={inLanguage('Supprimer', 'Delete')} disabled={!isRecording} onPress={discard} />
        <View style={styles.middle}>{isRecording && <Animation source={recording} loop style={styles.waves} />}</View>
        <Text role="timer" weight="700" color={byTheme(color.primary, color.white)} style={styles.time}>
          {minutesAndSeconds(seconds)}
        </Text>
      </View>
      <Disc
        label={inLanguage('Arrêter', 'Stop')}
        icon={{ set: 'Ionicons', name: 'stop', color: color.primary }}
        background={color.white}
        disabled={!isRecording}
        onPress={stop}
      />
    </View>
  );
}

type DiscProps = { label: string; icon: IconProps; background: string; disabled?: boolean; onPress: () => void };

/** Discards a voice note, during the recording or afterwards. */
export const DeleteVoiceButton = (props: Omit<DiscProps, 'icon' | 'background'>) => (
  <Disc icon={{ name: 'trash-2', color: color.white }} background={color.danger} {...props} />
);

function Disc({ label, icon, background, ...touch }: DiscProps) {
  return (
    <Touch pressEffect="dim" aria-label={label} style={styles.centre} {...touch}>
      <View style={[styles.centre, styles.disc, { backgroundColor: background }]}>
        <Icon size={18} {...icon} />
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    padding: wp(3),
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
  field: { flex: 1, flexDirection: 'row', alignItems: 'center', borderRadius: radius.round },
  middle: { flex: 1, alignItems: 'center' },
  waves: { width: wp(90) },
  time: { marginRight: space.l, fontVariant: ['tabular-nums'] },
  centre: { alignItems: 'center', justifyContent: 'center' },
  disc: { width: MIN_TOUCH_SIZE - 8, height: MIN_TOUCH_SIZE - 8, borderRadius: radius.round },
});
