import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from './Text';

type Props = {
  text: string;
  onChange: () => void;
  radioSelected: boolean;
  style?: StyleProp<ViewStyle>;
  circleStyle?: StyleProp<ViewStyle>;
};

export function RadioButton({ text, onChange, radioSelected, style, circleStyle }: Props) {
  const { isLightMode, colors } = useTheme();
  return (
    <View style={[styles.row, style]}>
      <Pressable
        role="radio"
        aria-label={text}
        aria-checked={radioSelected}
        hitSlop={13}
        onPress={onChange}
        style={({ pressed }) => [styles.circle, circleStyle, pressed && styles.pressed]}
      >
        {radioSelected && <View style={styles.dot} />}
      </Pressable>
      <Text weight="700" size={13} color={isLightMode ? color.secondary : colors.primaryTextColor} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(8), minHeight: 44 },
  circle: {
    width: wp(18),
    height: wp(18),
    borderRadius: wp(9),
    borderWidth: 1,
    borderColor: '#C4C4C4',
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { borderColor: color.primary },
  dot: { width: wp(14), height: wp(14), borderRadius: wp(7), backgroundColor: color.primary },
  text: { flexShrink: 1 },
});
