import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from './Icon';
import { Text } from './Text';

type Props = {
  text: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  /** Of the ticked box. */
  tint?: string;
  style?: StyleProp<ViewStyle>;
};

export function Checkbox({ text, checked, onChange, disabled = false, tint = color.primary, style }: Props) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="checkbox"
      aria-label={text}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      style={({ pressed }) => [styles.row, style, (pressed || disabled) && styles.faint]}
    >
      <View
        style={[styles.box, { borderColor: colors.grayDark }, checked && { borderColor: tint, backgroundColor: tint }]}
      >
        {checked && <Icon name="check" size={14} color={color.white} />}
      </View>
      <Text style={styles.text}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(10), minHeight: 44 },
  faint: { opacity: 0.5 },
  box: {
    width: wp(20),
    height: wp(20),
    borderWidth: 2,
    borderRadius: wp(5),
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { flexShrink: 1 },
});
