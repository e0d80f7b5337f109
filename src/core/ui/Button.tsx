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
import { useTheme } from '../theme/theme';
import { WidthInRow } from './ButtonRow';
import { Text } from './Text';
import { Touch } from './Touch';

type Props = {
  text: string;
  onPress?: (event: GestureResponderEvent) => void;
  /** One filled button to a group. */
  look?: 'filled' | 'outlined' | 'plain';
  /** Its request runs: takes no press and shows a spinner. */
  disabled?: boolean;
  /** There is nothing to do yet: takes no press and fades. */
  faint?: boolean;
  style?: StyleProp<ViewStyle>;
  buttonTextStyle?: StyleProp<TextStyle>;
  /** Colour of the spinner. */
  disabeldStyle?: string;
  icon?: () => ReactElement | null;
  testID?: string;
};

export function Button({
  text,
  onPress,
  look = 'filled',
  disabled = false,
  faint = false,
  style,
  buttonTextStyle,
  disabeldStyle,
  icon,
  testID,
}: Props) {
  const { accent } = useTheme();
  const widthInRow = use(WidthInRow);
  const isFilled = look === 'filled';
  return (
    <Touch
      kind={isFilled ? 'solid' : 'words'}
      aria-label={text}
      busy={disabled}
      disabled={faint}
      onPress={onPress}
      testID={testID}
      style={[
        styles.box,
        isFilled && styles.filled,
        look === 'outlined' && { borderWidth: 1, borderColor: accent },
        widthInRow,
        style,
      ]}
    >
      <View style={styles.side} />
      <View style={styles.words}>
        {icon?.()}
        <Text
          type="label"
          weight="700"
          color={isFilled ? color.white : accent}
          numberOfLines={1}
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
    </Touch>
  );
}

const SPINNER = 16;

const styles = StyleSheet.create({
  box: {
    width: wp(140),
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.s,
    borderRadius: radius.control,
  },
  filled: { backgroundColor: color.primary },
  words: { flexDirection: 'row', alignItems: 'center', gap: space.s, maxWidth: '100%' },
  text: { flexShrink: 1 },
  // The spinner's place is kept on both sides, so that a busy button keeps its size. Long words may use it.
  side: { width: SPINNER, flexShrink: 1 },
  spinner: { width: SPINNER, marginHorizontal: -space.s / 2, transform: [{ scale: 0.7 }] },
});
