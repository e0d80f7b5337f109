import { type ComponentProps, useState } from 'react';
import { useTheme } from '../theme/theme';
import { FormTextInput } from '../ui/FormTextInput';
import { IconButton } from '../ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { type FieldKind, fieldKinds } from './fieldKinds';
import { type Form, type FormValues, useFault, useValue } from './useForm';

type Look = Pick<ComponentProps<typeof FormTextInput>, 'maxLength' | 'iconLeft' | 'containerStyle' | 'textInputStyle'>;

type Props<Values extends FormValues> = Look & {
  form: Form<Values>;
  name: keyof Values;
  kind: FieldKind;
  placeholder: TextKey;
  /** A password that can be looked at. */
  hasEye?: boolean;
  /** Where the return key leads: to another field, or out of the form. */
  next?: keyof Values;
  onSubmit?: () => void;
  onLeave?: () => void;
  /** What becomes of an edit. */
  accept?: (typed: string, before: string) => string;
};

/** One field of a form, with what is wrong below it. */
export function FormField<Values extends FormValues>(props: Props<Values>) {
  const { form, name, kind, placeholder, hasEye = false, next, onSubmit, onLeave, accept, ...look } = props;
  const text = useText();
  const value = String(useValue(form, name));
  const { fault, refusal } = useFault(form, name);
  const [isShown, setShown] = useState(false);

  return (
    <FormTextInput
      {...fieldKinds[kind]}
      {...look}
      ref={(input) => form.attach(name, input)}
      placeholder={text(placeholder)}
      value={value}
      secureTextEntry={(kind === 'password' || kind === 'newPassword') && !isShown}
      onChangeText={(typed) => form.set({ [name]: accept ? accept(typed, value) : typed } as Partial<Values>)}
      onBlur={() => {
        form.leave(name);
        onLeave?.();
      }}
      returnKeyType={next ? 'next' : 'done'}
      submitBehavior={next ? 'submit' : 'blurAndSubmit'} // the keyboard stays for the next field
      onSubmitEditing={() => (next ? form.focus(next) : onSubmit?.())}
      error={refusal ?? (fault && text(fault))}
      touched
    >
      {hasEye && <Eye isOpen={isShown} onPress={() => setShown(!isShown)} />}
    </FormTextInput>
  );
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
