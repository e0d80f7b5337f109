import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Dropdown } from '@/core/ui/Dropdown';
import type { DropdownProps } from '@/core/ui/DropdownList';
import { Text } from '@/core/ui/Text';

export const SHORT_LIST = 200;

/** A dropdown under its label. */
export function LabelledDropdown<Value extends string | number>({ style, ...props }: DropdownProps<Value>) {
  const { quiet } = useTheme();
  return (
    <View style={[styles.picker, style]}>
      <Text aria-hidden type="note" color={quiet}>
        {props.label}
      </Text>
      <Dropdown maxHeight={SHORT_LIST} {...props} />
    </View>
  );
}

const styles = StyleSheet.create({ picker: { gap: space.xs } });
