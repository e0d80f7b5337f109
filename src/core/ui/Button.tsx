import type { ReactElement } from 'react';
import {
  ActivityIndicator,
  type GestureResponderEvent,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { color } from '../theme/color';
import { hp, wp } from '../theme/size';
import { Text } from './Text';

type Props = {
  text: string;
  onPress?: (event: GestureResponderEvent) => void;
  /** Its request runs: takes no press and shows a spinner. */
  disabled?: boolean;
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
  disabled = false,
  style,
  buttonTextStyle,
  disabeldStyle = color.gray,
  icon,
  testID,
}: Props) {
  return (
    <Pressable
      role="button"
      aria-label={text}
      aria-busy={disabled}
      disabled={disabled}
      hitSlop={SLOP}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [styles.box, style, pressed && styles.pressed]}
    >
      <View style={styles.row}>
        {icon?.()}
        <Text weight="700" numberOfLines={1} style={[styles.text, buttonTextStyle]}>
          {text}
        </Text>
        {disabled && <ActivityIndicator size="small" color={disabeldStyle} />}
      </View>
    </Pressable>
  );
}

const HEIGHT = hp(35);
const SLOP = Math.max(0, (44 - HEIGHT) / 2);

const styles = StyleSheet.create({
  box: {
    width: wp(140),
    height: HEIGHT,
    borderRadius: wp(5),
    backgroundColor: color.primary,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(6), maxWidth: '100%', paddingHorizontal: wp(8) },
  text: { color: color.white, fontSize: hp(13), flexShrink: 1 },
});
