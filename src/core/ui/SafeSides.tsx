import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import {
  SafeAreaFrameContext,
  SafeAreaInsetsContext,
  useSafeAreaFrame,
  useSafeAreaInsets,
} from 'react-native-safe-area-context';

type Props = { children: ReactNode; style?: StyleProp<ViewStyle> };

/**
 * Keeps its children clear of the system's buttons and the camera at the sides of the window. Phones have them there
 * in landscape, such as in split screen. Every page and overlay needs it; `Screen`, `BlackPage` and `FullScreen` contain
 * it. The background of the page belongs to the view around it, and reaches the edges.
 *
 * The width between the sides is that of `useSafeAreaFrame()`.
 */
export function SafeSides({ children, style }: Props) {
  const insets = useSafeAreaInsets();
  const frame = useSafeAreaFrame();
  const { left, right } = insets;
  return (
    <View style={[style, { marginLeft: left, marginRight: right }]}>
      <SafeAreaFrameContext value={{ ...frame, width: frame.width - left - right }}>
        <SafeAreaInsetsContext value={{ ...insets, left: 0, right: 0 }}>{children}</SafeAreaInsetsContext>
      </SafeAreaFrameContext>
    </View>
  );
}
