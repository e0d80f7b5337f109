import { Children, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { space, wp } from '@/core/theme/size';
import { ForceLightTheme } from '@/core/theme/theme';
import { Screen } from '@/core/ui/Screen';

type Props = { title: string; barHeight: number; children: ReactNode };

/** Sections separated by bars, white in both themes. Only the title bar follows the theme. */
export function WhitePage({ title, barHeight, children }: Props) {
  return (
    <Screen title={title}>
      <ForceLightTheme>
        <ScrollView showsVerticalScrollIndicator={false} style={styles.page} contentContainerStyle={styles.content}>
          {Children.map(children, (section, index) => (
            <>
              {index > 0 && <View style={[styles.bar, { height: wp(barHeight) }]} />}
              {section}
            </>
          ))}
        </ScrollView>
      </ForceLightTheme>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: color.white },
  content: { paddingBottom: space.xxl },
  bar: { backgroundColor: color.gray },
});
