/*
 * Maps the two figures to identical columns, the count above its label, and pushes them to
 * opposite edges of a padded row.
 */
import { StyleSheet, View } from 'react-native';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import type { Figure } from '@/core/ui/CardStat';
import { Text } from '@/core/ui/Text';

/** Two numbers, one on each side. */
export function CardRow({ left, right }: Record<'left' | 'right', Figure>) {
  const { accent } = useTheme();
  // The index can serve as key because there are always two columns in a fixed order. `accessible`
  // makes a screen reader treat a count and its label as one element.
  return (
    <View style={styles.row}>
      {[left, right].map(({ count, label }, index) => (
        <View key={index} accessible style={styles.column}>
          <Text type="heading" color={accent}>
            {count}
          </Text>
          <Text color={accent}>{label}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: wp(40) },
  column: { flexShrink: 1, alignItems: 'center' },
});
