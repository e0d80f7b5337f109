import { StyleSheet, View } from 'react-native';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { handleOpenMediaPicker } from './addMedia';
import { attachmentSlots, type MediaSlot, opinionSlots } from './draft';
import { useDraft, useDraftStore } from './draftStore';
import { Thumbnail } from './Thumbnail';

/**
 * The selected files as numbered tiles. The main picture or video is always number 1. Attachments are numbered from 2
 * without gaps, even if there is no number 1.
 */
export function MediaTiles() {
  const media = useDraft((draft) => draft.media);
  const attachments = attachmentSlots.flatMap((slot) => (media[slot] ? [{ slot, file: media[slot] }] : []));
  if (!media.sond_picture && attachments.length === 0) return null;
  return (
    <View style={styles.tiles}>
      {media.sond_picture && <Tile slot="sond_picture" file={media.sond_picture} number={1} />}
      {attachments.map(({ slot, file }, index) => (
        <Tile key={slot} slot={slot} file={file} number={index + 2} />
      ))}
    </View>
  );
}

function Tile({ slot, file, number }: { slot: MediaSlot; file: MediaFile; number: number }) {
  const inLanguage = useInLanguage();
  const { quiet, danger } = useTheme();
  const store = useDraftStore();
  const badge = `${number}/${opinionSlots.length}`;
  const kind = file.kind === 'audio' ? inLanguage('le son', 'sound') : inLanguage('le média', 'media');
  // The main picture can only be replaced by a picture, and the main video by a video.
  const mainKind = file.kind === 'video' ? 'video' : 'image';
  const acceptedKind = slot === 'sond_picture' ? mainKind : 'all';
  return (
    <View>
      <Touch
        pressEffect="dim"
        aria-label={inLanguage(`Remplacer ${kind} ${badge}`, `Replace ${kind} ${badge}`)}
        onPress={() => void handleOpenMediaPicker(store, acceptedKind, slot)}
      >
        <Thumbnail file={file} size={wp(65)} />
      </Touch>
      <Touch
        aria-label={inLanguage(`Retirer ${kind} ${badge}`, `Remove ${kind} ${badge}`)}
        onPress={() => store.dispatch({ type: 'removeMedia', slot })}
        style={styles.remove}
      >
        <Text type="note" weight="500" color={quiet}>
          {badge}
        </Text>
        <Icon name="x-circle" size={18} color={danger} />
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xs, marginBottom: -space.m, paddingTop: space.xs },
  remove: {
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: space.xs,
    paddingBottom: space.m,
  },
});
