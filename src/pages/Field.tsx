import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Text } from '@/core/ui/Text';

type Props = ComponentProps<typeof FormTextInput> & { label?: string };

/** A text field as wide as its place, under its label. Whoever places it gives the room around it. */
export function Field({ label, containerStyle, ...input }: Props) {
  const { quiet } = useTheme();
  return (
    <View style={[styles.field, containerStyle]}>
      {label !== undefined && <Text weight="700">{label}</Text>}
      <FormTextInput
        aria-label={label ?? input.placeholder}
        placeholderTextColor={quiet}
        touched
        textInputViewStyle={styles.frame}
        separatorStyle={styles.none}
        {...input}
      />
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: space.xs }, frame: { width: '100%' }, none: { height: 0 } });
