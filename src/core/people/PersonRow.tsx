import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { space } from '../theme/size';
import { useIsTextLarge } from '../theme/textScale';

type Props = {
  /** The person. */
  children: ReactNode;
  /** Buttons for actions, such as Follow. */
  buttons: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A person with buttons at the right. If the user has large text, the buttons are below. */
export function PersonRow({ children, buttons, style }: Props) {
  const isTextLarge = useIsTextLarge();
  return (
    <View style={[isTextLarge ? styles.stack : styles.row, style]}>
      <View style={isTextLarge ? styles.whole : styles.rest}>{children}</View>
      {buttons}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  rest: { flex: 1 },
  stack: { alignItems: 'flex-end' },
  whole: { alignSelf: 'stretch' },
});
