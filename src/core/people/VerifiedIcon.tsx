import { type ImageStyle, type StyleProp, StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { PlainImage, bundledImage } from '@/platform/plain';
import { wp } from '../theme/size';
import { verified } from '../ui/assets';

export function VerifiedIcon({ customStyles }: { customStyles?: StyleProp<ImageStyle> }) {
  const inLanguage = useInLanguage();
  return (
    <PlainImage
      {...bundledImage(verified)}
      accessible
      accessibilityLabel={inLanguage('Vérifié', 'Verified')}
      style={[styles.icon, customStyles]}
    />
  );
}

const styles = StyleSheet.create({ icon: { width: wp(13), height: wp(13) } });
