import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

type Props = {
  /** True once the user has pressed one of the buttons, also while the change is being sent. */
  isHidden: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The buttons of a row that is answered or removed by them. Then they are hidden, but nothing moves to their place. */
export const RowButtons = ({ isHidden, style, children }: Props) => (
  // Not collapsable: otherwise React Native creates the native view only when the buttons are hidden.
  <View collapsable={false} aria-hidden={isHidden} style={[style, isHidden && styles.hidden]}>
    {children}
  </View>
);

/** Only browsers support `visibility`. There the keyboard would still reach transparent buttons. */
const inBrowser = { visibility: 'hidden' } as ViewStyle;

const styles = StyleSheet.create({ hidden: { opacity: 0, pointerEvents: 'none', ...inBrowser } });
