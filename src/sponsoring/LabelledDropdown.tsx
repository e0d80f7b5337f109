import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Dropdown } from '@/core/ui/Dropdown';
import type { DropdownProps } from '@/core/ui/DropdownList';
import { Text } from '@/core/ui/Text';

export const SHORT_LIST_HEIGHT = 200;

/** A dropdown with a visible label above it. */
export function LabelledDropdown<Value extends string | number>({ style, ...props }: DropdownProps<Value>) {
  const { quiet } = useTheme();
  return (
    <View style={[styles.picker, style]}>
      <Text aria-hidden type="note" color={quiet}>
        {props.label}
      </Text>
      <Dropdown maxHeight={SHORT_LIST_HEIGHT} {...props} />
    </View>
  );
}

const styles = StyleSheet.create({ picker: { gap: space.xs } });
