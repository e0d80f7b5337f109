import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

/** Components that reach the edges of the screen follow after the section, which has margins. */
export function Section({ title, children }: { title: string; children?: ReactNode }) {
  const { quiet } = useTheme();
  return (
    <View style={styles.section}>
      <Text role="heading" type="note" color={quiet}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { paddingHorizontal: space.screenEdge, paddingTop: space.xl, gap: space.m },
});
