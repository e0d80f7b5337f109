import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { OfflineBadge } from './OfflineBadge';
import { Spinner } from './Spinner';
import { Text } from './Text';
import { useReportPlaceholder } from './useIsContentShown';

/** Shown while the first content loads. */
export function Loading({ text, style }: { text?: string; style?: StyleProp<ViewStyle> }) {
  const { quiet } = useTheme();
  useReportPlaceholder(); // delays less urgent requests until the content is shown
  return (
    <View style={[styles.container, style]}>
      <Spinner size="large" label={text} />
      {text && (
        <Text aria-hidden weight="500" color={quiet} style={styles.text}>
          {text}
        </Text>
      )}
      <OfflineBadge />
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.xl },
  text: { textAlign: 'center' },
});
