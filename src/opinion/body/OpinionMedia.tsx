import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { SondAttachment } from '@/core/media/tiles/SondAttachment';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { columnsOf, visualMedia } from './media';
import { SondPicture } from './SondPicture';
import { SondVideo } from './SondVideo';

const MEDIA_FIELDS = [
  'sond_type',
  'sond_picture',
  'sond_thumbnail',
  'sond_width',
  'sond_height',
  'sond_extension',
  'sond_size',
  'sond_duration',
  'sond_activity',
] as const;

type Props = { opinion: Pick<OpinionRecord, (typeof MEDIA_FIELDS)[number]>; attachments: Attachment[] | null };

/** Compares only the fields that this component renders, so that a like doesn't re-render the pictures. */
const isSame = (before: Props, now: Props) =>
  before.attachments === now.attachments && MEDIA_FIELDS.every((field) => before.opinion[field] === now.opinion[field]);

/** A single picture or video in full width, several as a grid. */
export const OpinionMedia = memo(function OpinionMedia({ opinion, attachments }: Props) {
  const items = visualMedia(opinion, attachments ?? []);
  const [first] = items;
  if (!first) return null;
  if (items.length === 1) {
    return (
      <View key={first.sond_picture} style={styles.single}>
        {first.sond_type === 'video' ? (
          <SondVideo video={first} />
        ) : (
          <SondPicture picture={first} isRound={opinion.sond_activity === 'UPDATE_PROFILE_PICTURE'} />
        )}
      </View>
    );
  }

  const pictures = items.filter((item) => item.sond_type === 'image').map((item) => ({ uri: item.sond_picture }));
  return (
    <View style={styles.grid}>
      {columnsOf(items).map((tiles, side) => (
        <View key={side} style={styles.column}>
          {tiles.map((tile, index) => (
            <SondAttachment key={index} attachments={pictures} width="100%" {...tile} />
          ))}
        </View>
      ))}
    </View>
  );
}, isSame);

const styles = StyleSheet.create({
  single: { paddingHorizontal: space.mediaEdge, paddingBottom: space.xs },
  // Each tile has a margin of half the gap.
  grid: { flexDirection: 'row', paddingHorizontal: space.mediaEdge - space.betweenTiles / 2 },
  column: { flex: 1 },
});
