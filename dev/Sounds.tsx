import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addressOf } from '@/core/api/api';
import { minutesAndSeconds } from '@/core/format/dates';
import { AudioPlayer } from '@/core/media/audio/AudioPlayer';
import type { VoiceOutcome } from '@/core/media/audio/recordVoice';
import { SondAudio } from '@/core/media/audio/SondAudio';
import { useVoiceRecorder } from '@/core/media/audio/useVoiceRecorder';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { Section } from './Section';

const seedSound = (name: string) => addressOf(`media/audio-${name}.m4a`);

function Recorder() {
  const inLanguage = useInLanguage();
  const { danger } = useTheme();
  const [outcome, setOutcome] = useState<VoiceOutcome>();
  const { isRecording, seconds, start, stop, discard } = useVoiceRecorder({ onEnd: setOutcome });
  return (
    <View testID="recorder">
      <View style={styles.row}>
        {isRecording ? (
          <>
            <IconButton name="square" label={inLanguage('Terminer', 'Stop')} onPress={stop} />
            <Text weight="700">{minutesAndSeconds(seconds)}</Text>
            <IconButton name="trash-2" label={inLanguage('Supprimer', 'Delete')} color={danger} onPress={discard} />
          </>
        ) : (
          <>
            <IconButton name="mic" label={inLanguage('Enregistrer', 'Record')} onPress={start} />
            <Text>{outcome?.status}</Text>
          </>
        )}
      </View>
      {outcome?.status === 'kept' && <AudioPlayer sond_audio={outcome.note.uri} isPreview sourceFrom="OneToOne" />}
    </View>
  );
}

export function Sounds() {
  return (
    <>
      <Section title="AudioPlayer: in an opinion, in a message, as a preview">
        <View testID="opinion">
          <AudioPlayer sond_audio={seedSound('rappel-reunion')} />
        </View>
        <View style={styles.bubble}>
          <AudioPlayer sond_audio={seedSound('late-train')} />
        </View>
        <AudioPlayer sond_audio={seedSound('entierement-d-accord')} isPreview />
      </Section>
      <Section title="useVoiceRecorder">
        <Recorder />
      </Section>
      <Section title="SondAudio: whole, beside buttons, in a loop, empty, missing">
        <SondAudio sond_audio={seedSound('warm-loaf')} />
        <SondAudio sond_audio={seedSound('astuce-attieke')} sliderWidth="50%" style={styles.narrow} />
        <SondAudio sond_audio={seedSound('boucle-balafon')} loop />
        <SondAudio sond_audio="" />
        <SondAudio sond_audio={seedSound('missing')} style={styles.narrow} />
      </Section>
      <Section title="AudioPlayer: a missing file, a file that is no sound, no address">
        <AudioPlayer sond_audio={seedSound('missing')} />
        <AudioPlayer sond_audio={addressOf('media/documents-menu-de-la-semaine.pdf')} />
        <AudioPlayer sond_audio={null} />
      </Section>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  bubble: { width: '72%', padding: space.xs, borderRadius: radius.card, backgroundColor: color.primary },
  narrow: { width: '75%' },
});
