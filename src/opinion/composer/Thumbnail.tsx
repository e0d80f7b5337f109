import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { icons } from '@/core/ui/icons';
import { Picture } from '@/core/ui/Picture';
import type { MediaFile } from '@/platform/mediaFile';

/** A picture, a video's thumbnail with a play icon, or a sound icon. */
export function Thumbnail({ file, size }: { file: MediaFile | undefined; size: number }) {
  const { fill, accent } = useTheme();
  if (file?.kind === 'audio') {
    return (
      <View style={[styles.picture, styles.sound, { width: size, backgroundColor: fill }]}>
        <Icon {...icons.sound} color={accent} />
      </View>
    );
  }
  return (
    <View style={{ width: size }}>
      <Picture uri={file?.kind === 'image' ? file.uri : file?.thumbnail} label="" ratio={1} style={styles.picture} />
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
  sound: { aspectRatio: 1, alignItems: 'center', justifyContent: 'center' },
  sign: {
    position: 'absolute',
    left: space.xs,
    bottom: space.xs,
    padding: space.xs,
    borderRadius: radius.round,
    backgroundColor: '#00000099',
  },
});
