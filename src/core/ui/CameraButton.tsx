import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { radius, wp } from '../theme/size';
import { Icon } from './Icon';
import { Touch } from './Touch';

type Props = { label: string; onPress: () => void; style?: StyleProp<ViewStyle> };

/** A button on a picture, to change that picture. */
export function CameraButton({ label, onPress, style }: Props) {
  return (
    <Touch pressEffect="dim" aria-label={label} onPress={onPress} style={[styles.target, style]}>
      <View style={styles.disc}>
        <Icon name="camera" size={18} color={color.dark} />
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  target: { alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: wp(40),
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.gray, // the same in both themes, since a photo is behind it
  },
});
