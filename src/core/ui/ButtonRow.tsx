import { createContext, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { space } from '../theme/size';

/** What a row asks of the buttons in it. */
export const WidthInRow = createContext<ViewStyle | null>(null);

type Props = {
  children: ReactNode;
  /** They share the whole width, or stand at its right end, each as wide as its words. */
  align?: 'fill' | 'end';
  style?: StyleProp<ViewStyle>;
};

/** Buttons side by side. They stack before they cut a word. */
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
