import { Image } from 'expo-image';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { wp } from '@/core/theme/size';
import { vokari } from '@/core/ui/assets';

/** The logo above the sign-in screens. */
export function Header({ style }: { style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[styles.band, style]}>
      <Image source={vokari} style={styles.logo} contentFit="contain" accessibilityLabel="Vokari" />
    </View>
  );
}

const styles = StyleSheet.create({
  band: { height: wp(200), alignItems: 'center', justifyContent: 'center' },
  logo: { width: wp(200), height: wp(200) },
});
