import { StyleSheet, View } from 'react-native';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text, type TextProps } from './Text';
import { ThemedTopBar } from './ThemedTopBar';
import { useScreenFocus } from './useScreenFocus';

/** The header of a screen without a back button. */
export function PlainBar({ title, type }: { title: string; type?: TextProps['type'] }) {
  const { accent, line } = useTheme();
  const bar = useScreenFocus();
  return (
    <View ref={bar} accessible role="heading" style={[styles.bar, { borderColor: line }]}>
      <ThemedTopBar />
      <Text type={type} weight="700" color={accent} numberOfLines={2} style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { minHeight: 48, justifyContent: 'center', paddingHorizontal: space.screenEdge, borderBottomWidth: 1 },
  title: { textAlign: 'center' },
});
