import { type ReactElement, use } from 'react';
import {
  ActivityIndicator,
  type GestureResponderEvent,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { color } from '../theme/color';
import { radius, space, wp } from '../theme/size';
import { useTextScale } from '../theme/textScale';
import { useTheme } from '../theme/theme';
import { WidthInRow } from './ButtonRow';
import { Text } from './Text';
import { Touch, type TouchProps } from './Touch';

type Props = {
  text: string;
  /** The name for screen readers, if the text isn't clear without the icon. */
  label?: string;
  onPress?: (event: GestureResponderEvent) => void;
  /** Use one filled button per group. */
  variant?: 'filled' | 'outlined' | 'plain';
  /** True while the request of the button is running. The button ignores presses and shows a spinner. */
  disabled?: boolean;
  /** True while the action isn't possible yet, such as sending an empty form. The button ignores presses and fades. */
  inactive?: boolean;
  ignoresEarlyTaps?: TouchProps['ignoresEarlyTaps'];
  /**
   * Background, border, padding and height apply to the visible box, the rest to the touch target around it. A width in
   * points grows with the user's text size.
   */
  style?: StyleProp<ViewStyle>;
  buttonTextStyle?: StyleProp<TextStyle>;
  /** The colour of the spinner. */
  disabeldStyle?: string;
  icon?: () => ReactElement | null;
  testID?: string;
};

function splitStyle(style: StyleProp<ViewStyle>) {
  const entries = Object.entries(StyleSheet.flatten(style) ?? {});
  const isOfBox = ([name]: [string, unknown]) => /^(background|border|boxShadow|padding|height|minHeight)/.test(name);
  return {
    boxStyle: Object.fromEntries(entries.filter(isOfBox)),
    targetStyle: Object.fromEntries(entries.filter((entry) => !isOfBox(entry))) as ViewStyle,
  };
}

/** The touch target is higher than the visible box, so stacked buttons need no gap. */
export function Button({
  text,
  label = text,
  onPress,
  variant = 'filled',
  disabled: isSending = false,
  inactive = false,
  ignoresEarlyTaps,
  style,
  buttonTextStyle,
  disabeldStyle,
  icon,
  testID,
}: Props) {
  const { accent } = useTheme();
  const widthInRow = use(WidthInRow);
  const isFilled = variant === 'filled';
  const { targetStyle, boxStyle } = splitStyle(style);
  const scale = useTextScale();
  const defaultWidth = widthInRow?.width ?? WIDTH;
  const { width = defaultWidth } = targetStyle;
  return (
    <Touch
      pressEffect={isFilled ? 'dim' : 'fade'}
      aria-label={label}
      busy={isSending}
      disabled={inactive}
      ignoresEarlyTaps={ignoresEarlyTaps}
      onPress={onPress}
      testID={testID}
      style={[styles.target, widthInRow, targetStyle, { width: typeof width === 'number' ? width * scale : width }]}
    >
      <View
        style={[
          styles.box,
          isFilled && styles.filled,
          variant === 'outlined' && { borderWidth: 1, borderColor: accent },
          boxStyle,
        ]}
      >
        <View style={styles.side} />
        <View style={styles.content}>
          {icon?.()}
          <Text
            type="label"
            weight="700"
            color={isFilled ? color.white : accent}
            numberOfLines={/\s/.test(text) ? 2 : 1} // with two lines, a single long word would be broken
            style={[styles.text, buttonTextStyle]}
          >
            {text}
          </Text>
          {isSending && (
            <ActivityIndicator
              aria-hidden
              color={disabeldStyle ?? (isFilled ? color.gray : accent)}
              style={styles.spinner}
            />
          )}
        </View>
        {!isSending && <View style={styles.side} />}
      </View>
    </Touch>
  );
}

const WIDTH = wp(140);
const SPINNER = 16;

const styles = StyleSheet.create({
  target: { maxWidth: '100%', justifyContent: 'center', paddingVertical: space.xs },
  box: {
    minHeight: wp(35),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.s,
    paddingVertical: space.xs,
    borderRadius: radius.control,
  },
  filled: { backgroundColor: color.primary },
  content: { flexDirection: 'row', alignItems: 'center', gap: space.s, maxWidth: '100%' },
  text: { flexShrink: 1, textAlign: 'center' },
  // Room for the spinner on both sides, so that the button keeps its size when the spinner replaces the right one. Long
  // texts may use it.
  side: { width: SPINNER, flexShrink: 1 },
  // The two margins together cancel the gap before the spinner.
  spinner: { width: SPINNER, marginHorizontal: -space.s / 2, transform: [{ scale: 0.7 }] },
});
