import type { ComponentProps, RefObject } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { fieldKinds } from '@/core/form/fieldKinds';
import { editUsername } from '@/auth/signUp/username';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { BirthdayField } from './BirthdayField';
import type { WrittenField } from './profileForm';

/** In the order in which they stand. */
const fields: Record<WrittenField, { title: TextKey } & ComponentProps<typeof FormTextInput>> = {
  prof_email: { title: 'profilEdit:emailToDisplay', ...fieldKinds.email },
  prof_site_web: { title: 'profilEdit:site', autoCapitalize: 'none', autoCorrect: false, keyboardType: 'url' },
  user_surname: { title: 'profilEdit:firstName', ...fieldKinds.givenName },
  user_name: { title: 'profilEdit:lastName', ...fieldKinds.familyName },
  user_username: { title: 'profilEdit:nickName', ...fieldKinds.username },
  user_ville: { title: 'profilEdit:city', ...fieldKinds.city },
  prof_phone: { title: 'profilEdit:phone', ...fieldKinds.phone },
  prof_birthday: { title: 'profilEdit:birthday', keyboardType: 'numbers-and-punctuation' },
};

export const fieldOrder = Object.keys(fields) as WrittenField[];

export type Inputs = { [Name in WrittenField]?: TextInput | null };

type Props = {
  name: WrittenField;
  value: string;
  fault: TextKey | undefined;
  setValue: (name: WrittenField, typed: string) => void;
  /** All fields of the form, each under its name: the return key leads to the next. */
  inputsRef: RefObject<Inputs>;
};

export function ProfileField({ name, value, fault, setValue, inputsRef }: Props) {
  const text = useText();
  const { title, ...kind } = fields[name];
  const next = fieldOrder[fieldOrder.indexOf(name) + 1];
  const Field = name === 'prof_birthday' ? BirthdayField : FormTextInput;
  return (
    <Field
      {...kind}
      ref={(input: TextInput | null) => {
        inputsRef.current[name] = input;
      }}
      title={text(title)}
      value={value}
      onChangeText={(typed) => setValue(name, name === 'user_username' ? editUsername(typed, value) : typed)}
      returnKeyType={next ? 'next' : 'done'}
      submitBehavior={next ? 'submit' : 'blurAndSubmit'} // the keyboard stays for the next field
      onSubmitEditing={() => next && inputsRef.current[next]?.focus()}
      error={fault && text(fault)}
      touched
      separatorStyle={styles.noGap}
    />
  );
}

const styles = StyleSheet.create({ noGap: { height: 0 } });
