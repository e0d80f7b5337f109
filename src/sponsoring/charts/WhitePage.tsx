/*
 * Stacks the children as sections in one scrolling column and draws a grey bar between neighbours.
 */
import { Children, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { column, space, wp } from '@/core/theme/size';
import { ForceLightTheme } from '@/core/theme/theme';
import { Screen } from '@/core/ui/Screen';

/**
 * `separatorHeight` is given before scaling, since wp is applied to it below.
 */
type Props = { title: string; separatorHeight: number; children: ReactNode };

/** Sections with grey separators, white in both themes. Only the title bar follows the theme. */
export function WhitePage({ title, separatorHeight, children }: Props) {
  // The bar goes above each section but the first, so three sections get two bars. Children.map
  // also counts a child that is null or false, which therefore brings a bar of its own.
  return (
    <Screen title={title}>
      <ForceLightTheme>
        <ScrollView showsVerticalScrollIndicator={false} style={styles.page} contentContainerStyle={styles.content}>
          {Children.map(children, (section, index) => (
            <>
              {index > 0 && <View style={[styles.separator, { height: wp(separatorHeight) }]} />}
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
  content: { ...column, paddingBottom: space.xxl },
  separator: { backgroundColor: color.gray },
});
