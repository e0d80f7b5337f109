import { StyleSheet } from 'react-native';
import { MIN_TOUCH_SIZE, wp } from '../theme/size';
import { Dropdown } from '../ui/Dropdown';
import type { Choice } from '../ui/DropdownList';
import { type Form, type FormValues, useFieldValue } from './useForm';

type Props<Values extends FormValues, Value> = {
  form: Form<Values>;
  name: keyof Values;
  /** Also the first item of the list, which clears the selection. */
  placeholder: string;
  choices: Choice<Value>[];
  onChoose?: (value: Value | null) => void;
};

/** A form field with a list of choices. Its value is null if nothing is selected. */
export function ChoiceField<Values extends FormValues, Value extends string | number>(props: Props<Values, Value>) {
  const { form, name, placeholder, choices, onChoose } = props;
  const chosen = useFieldValue(form, name) as Value | '' | null;
  return (
    <Dropdown<Value | ''>
      placeholder={placeholder}
      choices={[{ value: '', label: placeholder }, ...choices]}
      value={chosen === '' ? null : chosen}
      onChange={(choice) => {
        const value = choice === '' ? null : choice;
        form.set({ [name]: value } as Partial<Values>);
        onChoose?.(value);
      }}
      style={styles.box}
    />
  );
}

const styles = StyleSheet.create({
  box: { width: wp(344), maxWidth: '100%', minHeight: Math.max(wp(45), MIN_TOUCH_SIZE), marginBottom: wp(20) },
});
