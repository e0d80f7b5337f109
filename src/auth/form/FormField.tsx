import { type ComponentProps, useState } from 'react';
import { type FieldPath, type FieldValues, useController, type UseFormReturn } from 'react-hook-form';
import { useTheme } from '@/core/theme/theme';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { type FieldKind, fieldKinds } from './fieldKinds';

type Look = Pick<
  ComponentProps<typeof FormTextInput>,
  'maxLength' | 'iconLeft' | 'containerStyle' | 'textInputStyle'
>;

type Props<Values extends FieldValues> = Look & {
  form: UseFormReturn<Values>;
  name: FieldPath<Values>;
  kind: FieldKind;
  placeholder: TextKey;
  /** A password that can be looked at. */
  hasEye?: boolean;
  /** Where the return key leads: to another field, or out of the form. */
  next?: FieldPath<Values>;
  onSubmit?: () => void;
  onLeave?: () => void;
  /** What becomes of an edit. */
  accept?: (typed: string, before: string) => string;
};

/**
 * One field of a form. An error is the key of its text, so that it follows a change of language; only what the back
 * end says (type `server`) is shown as it came.
 */
export function FormField<Values extends FieldValues>(props: Props<Values>) {
  const { form, name, kind, placeholder, hasEye = false, next, onSubmit, onLeave, accept, ...look } = props;
  const text = useText();
  const { field, fieldState } = useController({ control: form.control, name });
  const { ref, value, onChange, onBlur } = field;
  const [isShown, setShown] = useState(false);
  const { error } = fieldState;

  return (
    <FormTextInput
      {...fieldKinds[kind]}
      {...look}
      ref={ref}
      placeholder={text(placeholder)}
      value={value}
      secureTextEntry={(kind === 'password' || kind === 'newPassword') && !isShown}
      onChangeText={(typed) => {
        forgetServerErrors(form);
        onChange(accept ? accept(typed, value) : typed);
      }}
      onBlur={() => {
        onBlur();
        onLeave?.();
      }}
      returnKeyType={next ? 'next' : 'done'}
      submitBehavior={next ? 'submit' : 'blurAndSubmit'} // the keyboard stays for the next field
      onSubmitEditing={() => (next ? form.setFocus(next) : onSubmit?.())}
      error={error && (error.type === 'server' ? error.message : text(error.message as TextKey))}
      touched
    >
      {hasEye && <Eye isOpen={isShown} onPress={() => setShown(!isShown)} />}
    </FormTextInput>
  );
}

/** The back end has judged the form as it was sent: a change of any field outdates all it said. */
function forgetServerErrors<Values extends FieldValues>(form: UseFormReturn<Values>) {
  for (const name of Object.keys(form.getValues()) as FieldPath<Values>[]) {
    if (form.getFieldState(name).error?.type === 'server') form.clearErrors(name);
  }
}

function Eye({ isOpen, onPress }: { isOpen: boolean; onPress: () => void }) {
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  return (
    <IconButton
      set="Entypo"
      name={isOpen ? 'eye' : 'eye-with-line'}
      color={quiet}
      label={isOpen ? inLanguage('Cacher le texte', 'Hide the text') : inLanguage('Montrer le texte', 'Show the text')}
      onPress={onPress}
    />
  );
}
