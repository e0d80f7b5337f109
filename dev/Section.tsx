import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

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

/** For components that reach the edges of the screen: they follow after the title, since a section has margins. */
export const SectionTitle = ({ title }: { title: string }) => <Section title={title} />;

const styles = StyleSheet.create({
  section: { paddingHorizontal: space.screenEdge, paddingTop: space.xl, gap: space.m },
});
