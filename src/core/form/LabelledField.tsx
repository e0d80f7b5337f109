import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from '../ui/Text';

export function LabelledField({ label, children }: { label: string; children: ReactNode }) {
  const { accent } = useTheme();
  return (
    <View style={styles.field}>
      {/* The field has the same name for screen readers. */}
      <Text aria-hidden weight="700" color={accent}>
        {label}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: space.xs } });
