import { StyleSheet, View } from 'react-native';
import { SondAttachment } from '@/core/media/tiles/SondAttachment';
import type { MediaItem } from '@/core/media/tiles/tile';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { columnsOf } from './media';
import { SondPicture } from './SondPicture';
import { SondVideo } from './SondVideo';

/** One picture or video large, several as tiles. */
export function OpinionMedia({ items, sond_activity }: { items: MediaItem[] } & Pick<OpinionRecord, 'sond_activity'>) {
  const [first] = items;
  if (first && items.length === 1) {
    return (
      <View key={first.sond_picture} style={styles.single}>
        {first.sond_type === 'video' ? (
          <SondVideo video={first} />
        ) : (
          <SondPicture picture={first} isRound={sond_activity === 'UPDATE_PROFILE_PICTURE'} />
        )}
      </View>
    );
  }

  const pictures = items.filter((item) => item.sond_type === 'image').map((item) => ({ uri: item.sond_picture }));
  return (
    <View style={styles.grid}>
      {columnsOf(items).map((tiles, side) => (
        <View key={side} style={styles.column}>
          {tiles.map((tile, place) => (
            <SondAttachment key={place} attachments={pictures} width="100%" {...tile} />
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  single: { paddingHorizontal: space.mediaEdge, paddingBottom: space.xs },
  // Every tile leaves half of the gap around itself.
  grid: { flexDirection: 'row', paddingHorizontal: space.mediaEdge - space.betweenTiles / 2 },
  column: { flex: 1 },
});
