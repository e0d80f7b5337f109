import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

// The layout of the settings screens. Pressable rows span the whole width; everything else goes into a `Block`.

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

/** The title and the description at the top of a screen. */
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
  /** For the button of a form. */
  wide: { width: '100%' },
  /** For the last element of a screen. `Screen` itself only adds the space for the phone's navigation bar. */
  last: { marginBottom: space.xl },
});

const styles = StyleSheet.create({
  block: { gap: space.l, paddingHorizontal: space.screenEdge },
  title: { paddingHorizontal: space.screenEdge, paddingBottom: space.s },
  intro: { gap: space.s, paddingHorizontal: space.screenEdge },
  centred: { textAlign: 'center' },
});
