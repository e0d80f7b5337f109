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
  /** For screen readers, where the icon says more than the words. */
  label?: string;
  onPress?: (event: GestureResponderEvent) => void;
  /** One filled button to a group. */
  look?: 'filled' | 'outlined' | 'plain';
  /** Its request runs: takes no press and shows a spinner. */
  disabled?: boolean;
  /** There is nothing to do yet: takes no press and fades. */
  faint?: boolean;
  ignoresEarlyTaps?: TouchProps['ignoresEarlyTaps'];
  /**
   * Fill, border, padding and height are those of what is drawn; the rest places the button. A width in points grows with
   * the words.
   */
  style?: StyleProp<ViewStyle>;
  buttonTextStyle?: StyleProp<TextStyle>;
  /** Colour of the spinner. */
  disabeldStyle?: string;
  icon?: () => ReactElement | null;
  testID?: string;
};

function divide(style: StyleProp<ViewStyle>) {
  const entries = Object.entries(StyleSheet.flatten(style) ?? {});
  const isDrawn = ([name]: [string, unknown]) => /^(background|border|boxShadow|padding|height|minHeight)/.test(name);
  return {
    ofBox: Object.fromEntries(entries.filter(isDrawn)),
    ofTarget: Object.fromEntries(entries.filter((entry) => !isDrawn(entry))) as ViewStyle,
  };
}

/** A box drawn in the middle of a higher target: buttons one above the other need no gap. */
export function Button({
  text,
  label = text,
  onPress,
  look = 'filled',
  disabled = false,
  faint = false,
  ignoresEarlyTaps,
  style,
  buttonTextStyle,
  disabeldStyle,
  icon,
  testID,
}: Props) {
  const { accent } = useTheme();
  const widthInRow = use(WidthInRow);
  const isFilled = look === 'filled';
  const { ofTarget, ofBox } = divide(style);
  const scale = useTextScale();
  const { width = widthInRow?.width ?? WIDTH } = ofTarget;
  return (
    <Touch
      kind={isFilled ? 'solid' : 'words'}
      aria-label={label}
      busy={disabled}
      disabled={faint}
      ignoresEarlyTaps={ignoresEarlyTaps}
      onPress={onPress}
      testID={testID}
      style={[styles.target, widthInRow, ofTarget, { width: typeof width === 'number' ? width * scale : width }]}
    >
      <View
        style={[
          styles.box,
          isFilled && styles.filled,
          look === 'outlined' && { borderWidth: 1, borderColor: accent },
          ofBox,
        ]}
      >
        <View style={styles.side} />
        <View style={styles.words}>
          {icon?.()}
          <Text
            type="label"
            weight="700"
            color={isFilled ? color.white : accent}
            numberOfLines={/\s/.test(text) ? 2 : 1} // a word that doesn't fit would be broken
            style={[styles.text, buttonTextStyle]}
          >
            {text}
          </Text>
          {disabled && (
            <ActivityIndicator
              aria-hidden
              color={disabeldStyle ?? (isFilled ? color.gray : accent)}
              style={styles.spinner}
            />
          )}
        </View>
        {!disabled && <View style={styles.side} />}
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
  words: { flexDirection: 'row', alignItems: 'center', gap: space.s, maxWidth: '100%' },
  text: { flexShrink: 1, textAlign: 'center' },
  // The spinner's place is kept on both sides, so that a busy button keeps its size. Long words may use it.
  side: { width: SPINNER, flexShrink: 1 },
  spinner: { width: SPINNER, marginHorizontal: -space.s / 2, transform: [{ scale: 0.7 }] },
});
