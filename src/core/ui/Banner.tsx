import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { color } from '../theme/color';
import { hp, wp } from '../theme/size';
import { Text } from './Text';

export type BannerProps = { title?: string; description?: string };

/** What slides in at the top of the app for a moment. */
export function Banner({ title, description, background }: BannerProps & { background: string }) {
  const { top } = useSafeAreaInsets();
  return (
    <View role="alert" style={[styles.band, { paddingTop: top + hp(10), backgroundColor: background }]}>
      <Text weight="700" color={color.white} style={styles.text}>
        {title}
      </Text>
      <Text size={12} color={color.white} style={styles.text}>
        {description}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  band: { paddingHorizontal: wp(20), paddingBottom: hp(12), gap: hp(3) },
  text: { textAlign: 'center' },
});
