import { useRef, useState } from 'react';
import { Keyboard, Pressable, StyleSheet, type View } from 'react-native';
import { color } from '../theme/color';
import { hp, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { DropdownList, type DropdownProps } from './DropdownList';
import { Icon } from './Icon';
import { Text } from './Text';

/** A closed box that drops a list. */
export function Dropdown<Value extends string | number>(props: DropdownProps<Value>) {
  const { choices, value, placeholder = '', text, label, disabled = false, style } = props;
  const { isLightMode, colors, quiet } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const box = useRef<View>(null);
  const chosen = choices.find((choice) => choice.value === value);
  const shown = text ?? chosen?.label ?? placeholder;
  const ground = isLightMode ? colors.backgroundColor : colors.backgroundTextInput;

  return (
    <>
      <Pressable
        ref={box}
        role="combobox"
        aria-label={label ?? placeholder}
        aria-expanded={isOpen}
        aria-valuetext={shown}
        disabled={disabled}
        hitSlop={6}
        onPress={() => {
          Keyboard.dismiss();
          setOpen(true);
        }}
        style={({ pressed }) => [
          styles.box,
          { backgroundColor: ground },
          isOpen && styles.open,
          style,
          (pressed || disabled) && styles.faint,
        ]}
      >
        {text === undefined && chosen?.before}
        <Text
          numberOfLines={1}
          color={chosen || text !== undefined ? colors.primaryTextColor : quiet}
          style={styles.text}
        >
          {shown}
        </Text>
        {text === undefined && chosen?.after}
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={16} color={quiet} />
      </Pressable>
      {isOpen && <DropdownList {...props} box={box} ground={ground} onClose={() => setOpen(false)} />}
    </>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: wp(8),
    height: hp(40),
    paddingHorizontal: wp(10),
    borderWidth: 1,
    borderRadius: wp(5),
    borderColor: '#B7B6BB',
  },
  open: { borderColor: color.primary },
  faint: { opacity: 0.6 },
  text: { flex: 1 },
});
