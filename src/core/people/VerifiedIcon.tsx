import { type ImageStyle, type StyleProp, StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { device } from '@/platform/device';
import { PlainImage, bundledImage } from '@/platform/plain';
import { wp } from '../theme/size';
import { verified } from '../ui/assets';

export function VerifiedIcon({ customStyles }: { customStyles?: StyleProp<ImageStyle> }) {
  const inLanguage = useInLanguage();
  return (
    <PlainImage
      {...bundledImage(verified)}
      accessible={device.os === 'ios'} // Android reads the label without it, but not a second time inside a link
      accessibilityLabel={inLanguage('Vérifié', 'Verified')}
      style={[styles.icon, customStyles]}
    />
  );
}

const styles = StyleSheet.create({ icon: { width: wp(13), height: wp(13) } });
