import { StyleSheet, View } from 'react-native';
import { wp } from '@/core/theme/size';
import type { MessageFile } from './content';
import { MessageImage } from './MessageImage';
import { MessageVideoTile } from './VideoTile';

const LARGE = wp(200);
const SMALL = wp(115);
const GAP = wp(6);

/** One large tile, or two small ones in a row. The extra point avoids a line break caused by rounding. */
export const gridWidth = (files: MessageFile[]) => (files.length === 1 ? LARGE : 2 * SMALL + GAP + 1);

/** The pictures and videos of a message. Other files are left out. */
export function MediaGrid({ files }: { files: MessageFile[] }) {
  const side = files.length === 1 ? LARGE : SMALL;
  const pictures = files.filter(({ attach_type }) => attach_type === 'image');
  return (
    <View style={styles.grid}>
      {files.map((file, index) => {
        const key = `${index} ${file.attach_url}`;
        if (file.attach_type === 'image') return <MessageImage key={key} file={file} pictures={pictures} side={side} />;
        return file.attach_type === 'video' && <MessageVideoTile key={key} file={file} side={side} />;
      })}
    </View>
  );
}

const styles = StyleSheet.create({ grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP } });
