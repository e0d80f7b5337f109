import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { hp, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { OfflineBadge } from './OfflineBadge';
import { Text } from './Text';

/** Fills its place while the first content is on its way. */
export function Loading({ text, style }: { text?: string; style?: StyleProp<ViewStyle> }) {
  const { colors, quiet } = useTheme();
  return (
    <View role="progressbar" aria-label={text} style={[styles.place, style]}>
      <ActivityIndicator size="large" color={colors.primary} />
      {text && (
        <Text weight="500" color={quiet} style={styles.text}>
          {text}
        </Text>
      )}
      <OfflineBadge />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: hp(12), padding: wp(24) },
  text: { textAlign: 'center' },
});
