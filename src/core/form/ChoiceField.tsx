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

/** The value of the placeholder in the list, since a dropdown has no choice `null`. */
const CLEAR = '';

/** A form field with a list of choices. Its value becomes null if the user clears the selection. */
export function ChoiceField<Values extends FormValues, Value extends string | number>(props: Props<Values, Value>) {
  const { form, name, placeholder, choices, onChoose } = props;
  const value = useFieldValue(form, name) as Value | '' | null; // some forms start with ""
  return (
    <Dropdown<Value | typeof CLEAR>
      placeholder={placeholder}
      choices={[{ value: CLEAR, label: placeholder }, ...choices]}
      value={value === '' ? null : value}
      onChange={(choice) => {
        const chosen = choice === CLEAR ? null : choice;
        form.set({ [name]: chosen } as Partial<Values>);
        onChoose?.(chosen);
      }}
      style={styles.box}
    />
  );
}

const styles = StyleSheet.create({
  box: { width: wp(344), maxWidth: '100%', minHeight: Math.max(wp(45), MIN_TOUCH_SIZE), marginBottom: wp(20) },
});
