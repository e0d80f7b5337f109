import { type GestureResponderEvent, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Icon, type IconProps } from './Icon';

type Props = Omit<IconProps, 'style'> &
  Pick<IconProps, 'set' | 'name'> & {
    /** What it does, for those who do not see the icon. */
    label: string;
    onPress?: (event: GestureResponderEvent) => void;
    disabled?: boolean;
    style?: StyleProp<ViewStyle>;
    testID?: string;
  };

export function IconButton({ label, onPress, disabled = false, style, testID, ...icon }: Props) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [styles.target, style, pressed && styles.pressed, disabled && styles.disabled]}
    >
      <Icon {...(icon as IconProps)} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.5 },
  disabled: { opacity: 0.35 },
});
