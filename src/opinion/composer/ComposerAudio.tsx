import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { minutesAndSeconds } from '@/core/format/dates';
import { SondAudio } from '@/core/media/audio/SondAudio';
import { useVoiceRecorder } from '@/core/media/audio/useVoiceRecorder';
import { removePendingFiles } from '@/core/media/pendingFiles';
import { color } from '@/core/theme/color';
import { radius, space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { useDraft, useDraftStore } from './draftStore';

/** The opinion's only sound: a picked file, or a recording that the user has to approve. */
export function ComposerAudio() {
  const text = useText();
  const { quiet } = useTheme();
  const picked = useDraft((draft) => draft.pickedAudio);
  const title = useDraft((draft) => draft.audioTitle);
  return (
    <View style={styles.block}>
      {title !== '' && (
        <Text type="note" color={quiet} numberOfLines={2}>
          {`${text('opinionScreen:audioDetected')}: ${title}`}
        </Text>
      )}
      {picked ? (
        <View style={styles.row}>
          <SondAudio sond_audio={picked.uri} style={styles.wide} />
          <DiscardButton />
        </View>
      ) : (
        <Recorder />
      )}
    </View>
  );
}

function Recorder() {
  const inLanguage = useInLanguage();
  const { fill, quiet } = useTheme();
  const store = useDraftStore();
  const { dispatch } = store;
  const recorded = useDraft((draft) => draft.recordedAudio);
  const isApproved = useDraft((draft) => draft.recordedAudioApproved);
  const { isRecording, seconds, start, stop } = useVoiceRecorder({
    onEnd: (end) => dispatch({ type: 'recordingEnded', note: end.status === 'kept' ? end.note : null }),
  });
  useEffect(() => {
    if (!isRecording) return;
    removePendingFiles(store, 'audio'); // a sound that arrives now would end the recording
    dispatch({ type: 'recordingBegun' });
  }, [isRecording, dispatch, store]);

  return (
    <View style={styles.row}>
      {isRecording ? (
        <RecordingIndicator seconds={seconds} />
      ) : (
        <SondAudio sond_audio={recorded?.uri} sliderWidth="50%" style={styles.wide} />
      )}
      <IconButton
        set="Ionicons"
        name={isRecording ? 'stop' : 'mic-outline'}
        size={22}
        color={isRecording ? color.white : undefined}
        label={
          isRecording
            ? inLanguage('Arrêter l’enregistrement', 'Stop recording')
            : inLanguage('Enregistrer un audio', 'Record audio')
        }
        onPress={isRecording ? stop : start}
        style={[styles.round, { backgroundColor: isRecording ? color.danger : fill }]}
      />
      {isApproved ? (
        <DiscardButton />
      ) : (
        <IconButton
          set="Ionicons"
          name="checkmark-circle"
          size={32}
          color={recorded ? '#32CD32' : quiet}
          label={inLanguage('Approuver l’audio', 'Approve the audio')}
          disabled={!recorded}
          onPress={() => dispatch({ type: 'approveAudio' })}
        />
      )}
    </View>
  );
}

/** The elapsed time, with a dot that blinks once a second. */
function RecordingIndicator({ seconds }: { seconds: number }) {
  const inLanguage = useInLanguage();
  const { fill, quiet, danger } = useTheme();
  return (
    <View style={[styles.wide, styles.indicator, { backgroundColor: fill }]}>
      <View style={[styles.dot, { backgroundColor: danger, opacity: seconds % 2 ? 0.35 : 1 }]} />
      <Text type="label" style={styles.time}>
        {minutesAndSeconds(seconds)}
      </Text>
      <Text type="note" color={quiet} numberOfLines={1} style={styles.wide}>
        {inLanguage('Enregistrement…', 'Recording…')}
      </Text>
    </View>
  );
}

function DiscardButton() {
  const inLanguage = useInLanguage();
  const { danger } = useTheme();
  const { dispatch } = useDraftStore();
  return (
    <IconButton
      name="x-circle"
      color={danger}
      label={inLanguage('Retirer l’audio', 'Remove the audio')}
      onPress={() => dispatch({ type: 'discardAudio' })}
    />
  );
}

const styles = StyleSheet.create({
  block: { gap: space.xs },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  wide: { flex: 1, width: 'auto' },
  round: { borderRadius: radius.round },
  indicator: {
    minHeight: MIN_TOUCH_SIZE,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.round,
  },
  dot: { width: wp(10), height: wp(10), borderRadius: radius.round },
  time: { fontVariant: ['tabular-nums'] },
});
