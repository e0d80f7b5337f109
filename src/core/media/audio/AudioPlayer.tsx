import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { isRemote } from '@/platform/isRemote';
import { radius, MIN_TOUCH_SIZE, wp } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { Spinner } from '../../ui/Spinner';
import { Text } from '../../ui/Text';
import { Touch } from '../../ui/Touch';
import { DownloadButton } from '../DownloadButton';
import { downloadSoundOrDocument } from '../downloadFileLibrary';
import { SeekBar } from './SeekBar';
import { SoundButton } from './SoundButton';
import { SoundFailure } from './SoundFailure';
import { useSound } from './useSound';

type Props = {
  /** A remote or local address. For a remote sound, the player makes the local copy itself. */
  sond_audio: string | null | undefined;
  /** For a sound that isn't sent yet: hides the download button. */
  isPreview?: boolean;
  /** Plays the sound as soon as it is loaded. */
  autoPlay?: boolean;
  /** With "OneToOne", it keeps playing when it is scrolled out of view. */
  sourceFrom?: string;
};

/** The player of opinions, comments and messages. */
export function AudioPlayer({ sond_audio, isPreview = false, autoPlay, sourceFrom }: Props) {
  const inLanguage = useInLanguage();
  const { accent, fill } = useTheme();
  const { viewRef, phase, positionMs, lengthMs, rate, toggle, seek, nextRate } = useSound(sond_audio, {
    autoPlay,
    playsOutOfView: sourceFrom === 'OneToOne',
  });
  const isLoaded = phase === 'paused' || phase === 'playing';

  // The slots reserve space for the buttons while the sound is loading, so that nothing moves.
  return (
    <View ref={viewRef} style={[styles.pill, { backgroundColor: fill }]}>
      {phase === 'loading' ? (
        <Spinner label={inLanguage('Chargement de l’audio', 'Loading the audio')} style={styles.slot} />
      ) : (
        <SoundButton phase={phase} onPress={toggle} color={accent} />
      )}
      {phase === 'failed' ? (
        <SoundFailure />
      ) : (
        <>
          <SeekBar positionMs={positionMs} lengthMs={lengthMs} onSeek={seek} />
          <View style={styles.slot}>{isLoaded && <RateButton rate={rate} onPress={nextRate} />}</View>
          {!isPreview && sond_audio && isRemote(sond_audio) ? (
            <View style={styles.slot}>
              {isLoaded && (
                <DownloadButton uri={sond_audio} onDownload={downloadSoundOrDocument} size={18} color={accent} />
              )}
            </View>
          ) : null}
        </>
      )}
    </View>
  );
}

function RateButton({ rate, onPress }: { rate: number; onPress: () => void }) {
  const inLanguage = useInLanguage();
  const { accent, colors } = useTheme();
  return (
    <Touch aria-label={`${inLanguage('Vitesse', 'Speed')}, ${rate}x`} onPress={onPress} style={styles.slot}>
      <View style={[styles.ring, { borderColor: accent, backgroundColor: colors.backgroundColor }]}>
        <Text type="note" weight="700" color={accent} maxFontSizeMultiplier={1.1}>
          {`${rate}x`}
        </Text>
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  pill: { flexDirection: 'row', alignItems: 'center', borderRadius: radius.round },
  slot: { width: MIN_TOUCH_SIZE, height: MIN_TOUCH_SIZE, alignItems: 'center', justifyContent: 'center' },
  ring: {
    width: Math.min(wp(34), MIN_TOUCH_SIZE),
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.round,
  },
});
