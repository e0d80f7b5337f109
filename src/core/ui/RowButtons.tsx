import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

type Props = {
  /** Whether the user has pressed one of the buttons, and the change is being sent or has succeeded. */
  isAnswered: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The buttons of a row that is answered or removed by them. Then they are hidden, but nothing moves to their place. */
export const RowButtons = ({ isAnswered, style, children }: Props) => (
  // Not collapsable: otherwise React Native creates the native view only when the buttons are hidden.
  <View collapsable={false} aria-hidden={isAnswered} style={[style, isAnswered && styles.hidden]}>
    {children}
  </View>
);

/** Only browsers support `visibility`. There the keyboard would still reach transparent buttons. */
const inBrowser = { visibility: 'hidden' } as ViewStyle;

const styles = StyleSheet.create({ hidden: { opacity: 0, pointerEvents: 'none', ...inBrowser } });
