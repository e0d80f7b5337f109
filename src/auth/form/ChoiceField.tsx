import { StyleSheet } from 'react-native';
import { type FieldPath, type FieldValues, useController, type UseFormReturn } from 'react-hook-form';
import { TARGET, wp } from '@/core/theme/size';
import { Dropdown } from '@/core/ui/Dropdown';
import type { Choice } from '@/core/ui/DropdownList';

type Props<Values extends FieldValues, Value> = {
  form: UseFormReturn<Values>;
  name: FieldPath<Values>;
  /** Also the first line of the list, which takes the choice back. */
  placeholder: string;
  choices: Choice<Value>[];
  onChoose?: (value: Value | null) => void;
};

/** One of several values, or null. */
export function ChoiceField<Values extends FieldValues, Value extends string | number>(props: Props<Values, Value>) {
  const { form, name, placeholder, choices, onChoose } = props;
  const { field } = useController({ control: form.control, name });
  return (
    <Dropdown<Value | ''>
      placeholder={placeholder}
      choices={[{ value: '', label: placeholder }, ...choices]}
      value={field.value === '' ? null : field.value}
      onChange={(chosen) => {
        const value = chosen === '' ? null : chosen;
        field.onChange(value);
        onChoose?.(value);
      }}
      style={styles.box}
    />
  );
}

const styles = StyleSheet.create({
  box: { width: wp(344), minHeight: Math.max(wp(45), TARGET), marginBottom: wp(20) },
});
