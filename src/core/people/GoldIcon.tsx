import { type ImageStyle, type StyleProp, StyleSheet } from 'react-native';
import { device } from '@/platform/device';
import { PlainImage, bundledImage } from '@/platform/plain';
import { wp } from '../theme/size';
import { premium } from '../ui/assets';

export function GoldIcon({ style }: { style?: StyleProp<ImageStyle> }) {
  return (
    <PlainImage
      {...bundledImage(premium)}
      accessible={device.os === 'ios'} // see `VerifiedIcon`
      accessibilityLabel="Gold"
      style={[styles.icon, style]}
    />
  );
}

const styles = StyleSheet.create({ icon: { width: wp(14), height: wp(14), marginLeft: wp(2) } });
