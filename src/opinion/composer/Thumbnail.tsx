import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { Picture } from '@/core/ui/Picture';
import type { MediaFile } from '@/platform/mediaFile';

/** A picture, or the still of a video with a sign that it is one. */
export function Thumbnail({ file, size }: { file: MediaFile | undefined; size: number }) {
  return (
    <View style={{ width: size }}>
      <Picture uri={file?.kind === 'image' ? file.uri : file?.still} label="" ratio={1} style={styles.picture} />
      {file?.kind === 'video' && (
        <View style={styles.sign}>
          <Icon set="Ionicons" name="play" size={12} color={color.white} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { borderRadius: radius.control },
  sign: {
    position: 'absolute',
    left: space.xs,
    bottom: space.xs,
    padding: space.xs,
    borderRadius: radius.round,
    backgroundColor: '#00000099',
  },
});
