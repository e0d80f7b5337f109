import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { isRemote } from '@/platform/isRemote';
import { radius, TARGET, wp } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touch } from '../../ui/Touch';
import { downloadAudio } from '../downloadFileLibrary';
import { PlayButton } from './PlayButton';
import { SeekBar } from './SeekBar';
import { useSound } from './useSound';

type Props = {
  /** A web address, not its copy, or a file of the phone. */
  sond_audio: string | null | undefined;
  /** Of something not sent yet: no download. */
  isPreview?: boolean;
  /** "OneToOne" plays on outside the window. */
  sourceFrom?: string;
};

/** The player of opinions, comments and messages. */
export function AudioPlayer({ sond_audio, isPreview = false, sourceFrom }: Props) {
  const inLanguage = useInLanguage();
  const { accent, fill } = useTheme();
  const { frame, loaded, playing, atMs, lengthMs, rate, toggle, seek, nextRate } = useSound(sond_audio, {
    playsOutOfView: sourceFrom === 'OneToOne',
  });

  // The buttons' places are kept while it loads, so that nothing moves when they come.
  return (
    <View ref={frame} style={[styles.pill, { backgroundColor: fill }]}>
      {loaded ? (
        <PlayButton playing={playing} onPress={toggle} color={accent} />
      ) : (
        <ActivityIndicator
          aria-label={inLanguage('Chargement de l’audio', 'Loading the audio')}
          color={accent}
          style={styles.place}
        />
      )}
      <SeekBar atMs={atMs} lengthMs={lengthMs} onSeek={seek} />
      <View style={styles.place}>{loaded && <RateButton rate={rate} onPress={nextRate} />}</View>
      {!isPreview && sond_audio && isRemote(sond_audio) ? (
        <View style={styles.place}>{loaded && <DownloadButton address={sond_audio} />}</View>
      ) : null}
    </View>
  );
}

function RateButton({ rate, onPress }: { rate: number; onPress: () => void }) {
  const inLanguage = useInLanguage();
  const { accent, colors } = useTheme();
  return (
    <Touch aria-label={`${inLanguage('Vitesse', 'Speed')}, ${rate}x`} onPress={onPress} style={styles.place}>
      <View style={[styles.ring, { borderColor: accent, backgroundColor: colors.backgroundColor }]}>
        <Text type="note" weight="700" color={accent} maxFontSizeMultiplier={1.1}>
          {`${rate}x`}
        </Text>
      </View>
    </Touch>
  );
}

function DownloadButton({ address }: { address: string }) {
  const inLanguage = useInLanguage();
  const { accent } = useTheme();
  const [isBusy, setBusy] = useState(false);
  const download = async () => {
    setBusy(true);
    await downloadAudio(address);
    setBusy(false);
  };
  return (
    <Touch aria-label={inLanguage('Télécharger', 'Download')} busy={isBusy} onPress={download} style={styles.place}>
      {isBusy ? <ActivityIndicator aria-hidden color={accent} /> : <Icon name="download" size={18} color={accent} />}
    </Touch>
  );
}

const styles = StyleSheet.create({
  pill: { flexDirection: 'row', alignItems: 'center', borderRadius: radius.round },
  place: { width: TARGET, height: TARGET, alignItems: 'center', justifyContent: 'center' },
  ring: {
    width: Math.min(wp(34), TARGET),
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.round,
  },
});
