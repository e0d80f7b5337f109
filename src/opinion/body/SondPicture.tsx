import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { MediaItem } from '@/core/media/tiles/tile';
import { pictureLabel } from '@/core/media/viewer/pictureLabel';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { Picture, ratioOf } from '@/core/ui/Picture';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';

/** The only picture of an opinion, in its own aspect ratio. A new profile picture is round, with a ring. */
export function SondPicture({ picture, isRound }: { picture: MediaItem; isRound: boolean }) {
  const inLanguage = useInLanguage();
  const [isOpen, setOpen] = useState(false);
  const { sond_picture: uri, sond_width, sond_height } = picture;
  return (
    <>
      <Touch
        pressEffect="dim"
        aria-label={pictureLabel(inLanguage, 0, 1)}
        onPress={() => setOpen(true)}
        style={isRound && styles.ring}
      >
        <Picture
          uri={uri}
          label=""
          ratio={isRound ? 1 : ratioOf(sond_width, sond_height)}
          style={isRound ? styles.round : styles.plain}
        />
      </Touch>
      {isOpen && <PictureViewer pictures={[{ uri }]} entrance="fade" onClose={() => setOpen(false)} />}
    </>
  );
}

const styles = StyleSheet.create({
  plain: { borderRadius: radius.card },
  ring: {
    alignSelf: 'center',
    width: 330,
    maxWidth: '100%',
    marginVertical: space.xs,
    padding: 1.5,
    borderWidth: 4,
    borderColor: color.primary,
    borderRadius: radius.round,
  },
  round: { borderRadius: radius.round },
});
