import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { useAppNavigation } from '../../navigation/useAppNavigation';
import { color } from '../../theme/color';
import { space } from '../../theme/size';
import { Picture } from '../../ui/Picture';
import { Spinner } from '../../ui/Spinner';
import { durationLabel } from './durationLabel';
import { PlayButton } from './PlayButton';
import type { MediaItem, Tile } from './tile';
import { useVideoThumbnail } from './useVideoThumbnail';

const GAP = 3;

/** The thumbnail of a video with its duration. The play button opens the video's screen. */
export function SondVideoAttachment({ attachment, width, height, style }: Tile & { attachment: MediaItem }) {
  const inLanguage = useInLanguage();
  const { navigate } = useAppNavigation();
  const { sond_thumbnail, sond_width, sond_height, sond_extension, sond_duration, sond_size } = attachment;
  const videoUri = attachment.sond_picture;
  const { thumbnail, isMaking } = useVideoThumbnail(videoUri, sond_thumbnail);

  const gotoViewOpinionVideo = () => {
    if (!videoUri) return;
    navigate('ViewOpinionVideo', {
      sond_video: videoUri,
      sond_thumbnail,
      sond_width,
      sond_height,
      sond_extension,
      sond_duration: sond_duration ?? undefined,
      sond_size,
    });
  };

  return (
    <View style={[styles.tile, { width, height }]}>
      <View style={[styles.background, !thumbnail && styles.withoutThumbnail, style]}>
        {thumbnail && <Picture uri={thumbnail} label="" ratio="fromStyle" style={styles.thumbnail} />}
      </View>
      <PlayButton duration={durationLabel(sond_duration)} onPress={gotoViewOpinionVideo} />
      {isMaking && (
        <Spinner
          label={inLanguage("Chargement de l'aperçu", 'Loading the preview')}
          color={color.grayArgent}
          style={styles.spinner}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center' },
  background: { position: 'absolute', inset: GAP / 2, overflow: 'hidden' },
  withoutThumbnail: { backgroundColor: color.black },
  thumbnail: { height: '100%' },
  // Absolute, so that the play button doesn't move when the spinner disappears.
  spinner: { position: 'absolute', bottom: space.s },
});
