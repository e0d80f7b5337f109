import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

// Rows that are pressed reach from edge to edge; everything else stands in a `Block`.

export function Block({ children }: { children: ReactNode }) {
  return <View style={styles.block}>{children}</View>;
}

export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View>
      <Text role="heading" type="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

/** What a screen is for. */
export function Intro({ title, text, isBold }: { title: string; text: string; isBold?: boolean }) {
  const { accent, quiet } = useTheme();
  return (
    <View style={styles.intro}>
      <Text role="heading" type="heading" color={accent} style={styles.centred}>
        {title}
      </Text>
      <Text color={quiet} weight={isBold ? '700' : undefined} style={styles.centred}>
        {text}
      </Text>
    </View>
  );
}

export const layout = StyleSheet.create({
  page: { gap: space.xl, paddingTop: space.xl },
  /** Of a form's button. */
  wide: { width: '100%' },
  /** Of the last thing on a page: the screen's own padding keeps clear of the phone's bar. */
  last: { marginBottom: space.xl },
});

const styles = StyleSheet.create({
  block: { gap: space.l, paddingHorizontal: space.screenEdge },
  title: { paddingHorizontal: space.screenEdge, paddingBottom: space.s },
  intro: { gap: space.s, paddingHorizontal: space.screenEdge },
  centred: { textAlign: 'center' },
});
