import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { radius, space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touch } from './Touch';

type Props = {
  text: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  /** The colour of the checked box. */
  tint?: string;
  style?: StyleProp<ViewStyle>;
};

export function Checkbox({ text, checked, onChange, disabled = false, tint = color.primary, style }: Props) {
  const { quiet } = useTheme();
  return (
    <Touch
      role="checkbox"
      aria-label={text}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      style={[styles.row, style]}
    >
      <View style={[styles.box, { borderColor: quiet }, checked && { borderColor: tint, backgroundColor: tint }]}>
        {checked && <Icon name="check" size={16} color={color.white} />}
      </View>
      <Text style={styles.text}>{text}</Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  box: {
    width: wp(22),
    height: wp(22),
    borderWidth: 2,
    borderRadius: radius.control,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { flexShrink: 1 },
});
