import { createContext, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { space } from '../theme/size';

/** The width that a row gives to its buttons. */
export const WidthInRow = createContext<ViewStyle | null>(null);

type Props = {
  children: ReactNode;
  /**
   * `fill`: the buttons share the whole width. `end`: they are aligned to the right, and each is as wide as its text.
   */
  align?: 'fill' | 'end';
  style?: StyleProp<ViewStyle>;
};

/** Buttons side by side. They wrap if their texts don't fit. */
export function ButtonRow({ children, align = 'fill', style }: Props) {
  return (
    <View style={[styles.row, style]}>
      <WidthInRow value={styles[align]}>{children}</WidthInRow>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', columnGap: space.s },
  fill: { width: 'auto', flexGrow: 1 },
  end: { width: 'auto' },
});
