import { StyleSheet, View } from 'react-native';
import type { StoreApi } from 'zustand/vanilla';
import recording from '@/assets/animations/recording.json';
import { minutesAndSeconds } from '@/core/format/dates';
import { useVoiceRecorder } from '@/core/media/audio/useVoiceRecorder';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { Animation } from '@/core/ui/Animation';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { StoryDraft } from './storyDraft';

type Props = {
  draft: StoreApi<StoryDraft>;
  onEnd: () => void;
};

/** Records the sound of a story. Recording starts on mount. */
export function Recorder({ draft, onEnd }: Props) {
  const inLanguage = useInLanguage();
  const { isRecording, seconds, stop, discard } = useVoiceRecorder({
    startsAtOnce: true,
    roundSeconds: Math.round,
    onEnd: (outcome) => {
      onEnd();
      if (outcome.status === 'kept') draft.setState({ attachment: { ...outcome.note, name: 'audio' } });
      if (outcome.status === 'discarded') draft.setState({ attachment: null });
      if (outcome.status === 'failed' || outcome.status === 'lost')
        showAlert(
          // French in both languages.
          "Microphone - erreur d'enregistrement",
          "Nous avons rencontré une erreur lors de l'enregistrement veuillez réessayer et si le problème persiste faite une mise à jour.",
        );
    },
  });

  return (
    <View style={styles.pill}>
      <IconButton
        name="trash-2"
        size={20}
        color={color.white}
        label={inLanguage('Supprimer', 'Delete')}
        onPress={discard}
        style={styles.discard}
      />
      <View style={styles.middle}>{isRecording && <Animation source={recording} loop style={styles.waves} />}</View>
      <Text role="timer" type="label" weight="700" color={color.primary} style={styles.time}>
        {seconds ? minutesAndSeconds(seconds) : '00:00'}
      </Text>
      <IconButton
        set="Ionicons"
        name="stop"
        size={20}
        color={color.primary}
        label={inLanguage('Arrêter', 'Stop')}
        onPress={stop}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    width: '80%',
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.round,
    backgroundColor: color.white,
  },
  discard: { borderRadius: radius.round, backgroundColor: color.danger },
  middle: { flex: 1, alignItems: 'center' },
  waves: { width: wp(90) },
  time: { marginHorizontal: space.s, fontVariant: ['tabular-nums'] },
});
