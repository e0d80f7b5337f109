import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { color } from '../theme/color';
import { space } from '../theme/size';
import { Text } from './Text';

export type BannerProps = { title?: string; description?: string };

/** A message that slides in at the top of the app for a few seconds. */
export function Banner({ title, description, background }: BannerProps & { background: string }) {
  const { top, left, right } = useSafeAreaInsets();
  return (
    <View
      role="alert"
      style={[
        styles.band,
        {
          paddingTop: top + space.m,
          paddingLeft: left + space.overlayEdge,
          paddingRight: right + space.overlayEdge,
          backgroundColor: background,
        },
      ]}
    >
      <Text weight="700" color={color.white} style={styles.text}>
        {title}
      </Text>
      <Text type="note" color={color.white} style={styles.text}>
        {description}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  band: { paddingBottom: space.m, gap: space.xs },
  text: { textAlign: 'center' },
});
