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
        onPress={onChange}
        style={({ pressed }) => [styles.target, pressed && styles.pressed]}
      >
        <View style={[styles.circle, circleStyle]}>{radioSelected && <View style={styles.dot} />}</View>
      </Pressable>
      <Text weight="700" size={13} color={isLightMode ? color.secondary : colors.primaryTextColor} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const CIRCLE = wp(18);
const TARGET = 44;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(8), minHeight: 44 },
  // A finger finds more than the circle.
  target: {
    width: TARGET,
    height: TARGET,
    margin: (CIRCLE - TARGET) / 2,
    zIndex: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  circle: {
    width: CIRCLE,
    height: CIRCLE,
    borderRadius: CIRCLE / 2,
    borderWidth: 1,
    borderColor: '#C4C4C4',
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.5 },
  dot: { width: wp(14), height: wp(14), borderRadius: wp(7), backgroundColor: color.primary },
  text: { flexShrink: 1 },
});
