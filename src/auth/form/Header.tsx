import type { RefObject } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { icon_android, vokari } from '@/core/ui/assets';
import { Text } from '@/core/ui/Text';

/**
 * The logo above the signed-out screens. The picture contains the name in dark blue, so the dark theme shows the symbol
 * and the name as text. React Native's own Image is used because loading expo-image would delay the first screen.
 */
export function Header({ ref, style }: { ref?: RefObject<View | null>; style?: StyleProp<ViewStyle> }) {
  const { byTheme } = useTheme();
  return (
    <View ref={ref} accessible role="img" aria-label="Vokari" style={[styles.band, style]}>
      {byTheme(
        <Image aria-hidden source={vokari} style={styles.logo} resizeMode="contain" />,
        <>
          <Image aria-hidden source={icon_android} style={styles.symbol} resizeMode="contain" />
          <Text weight="700" size={36} color={color.white} maxFontSizeMultiplier={1} style={styles.name}>
            Vokari
          </Text>
        </>,
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  band: { height: wp(200), alignItems: 'center' },
  logo: { width: wp(200), height: wp(200) },
  // The same size and position as in the picture.
  symbol: { width: wp(138), height: wp(138), marginTop: wp(8) },
  name: { position: 'absolute', top: wp(144), lineHeight: wp(44) },
});
