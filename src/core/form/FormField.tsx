import { type ComponentProps, useState } from 'react';
import { useTheme } from '../theme/theme';
import { FormTextInput } from '../ui/FormTextInput';
import { IconButton } from '../ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { type FieldKind, fieldKinds } from './fieldKinds';
import { Titled } from './Titled';
import { type Form, type FormValues, useFault, useValue } from './useForm';

type Driven = 'value' | 'onChangeText' | 'onBlur' | 'onSubmitEditing' | 'error' | 'touched' | 'title' | 'placeholder';

type Props<Values extends FormValues> = Omit<ComponentProps<typeof FormTextInput>, Driven> & {
  form: Form<Values>;
  name: keyof Values;
  kind?: FieldKind;
  /** Above the field, which is then as wide as its place. */
  label?: TextKey;
  /** Within its frame. */
  title?: TextKey;
  placeholder?: TextKey;
  /** A password that can be looked at. */
  hasEye?: boolean;
  /** Where the return key leads: to another field, or out of the form. */
  next?: keyof Values;
  onSubmit?: () => void;
  onLeave?: () => void;
  /** What becomes of an edit. */
  accept?: (typed: string, before: string) => string;
  /** What else follows from it. */
  alsoSet?: (typed: string) => Partial<Values>;
};

/**
 * One field of a form, with what is wrong below it. The form gets the text without the blanks around it, such as the one
 * that a phone's suggestion ends in; of a password they are a part.
 */
export function FormField<Values extends FormValues>(props: Props<Values>) {
  const { form, name, kind = 'plain', label, title, placeholder, hasEye = false, children, ...others } = props;
  const { next, onSubmit, onLeave, accept, alsoSet, ...look } = others;
  const text = useText();
  const isSecret = kind === 'password' || kind === 'newPassword';
  const meant = (typed: string) => (isSecret ? typed : typed.trim());
  const value = String(useValue(form, name));
  const { fault, refusal } = useFault(form, name);
  const [isShown, setShown] = useState(false);
  const [typed, setTyped] = useState(value); // more words may follow a blank
  const shown = meant(typed) === value ? typed : value;

  const field = (
    <FormTextInput
      aria-label={label && text(label)}
      isWide={!!label}
      returnKeyType={next ? 'next' : 'done'}
      submitBehavior={next ? 'submit' : 'blurAndSubmit'} // the keyboard stays for the next field
      {...fieldKinds[kind]}
      {...look}
      ref={(input) => form.attach(name, input)}
      title={title && text(title)}
      placeholder={placeholder && text(placeholder)}
      value={shown}
      secureTextEntry={isSecret && !isShown}
      onChangeText={(edited) => {
        const accepted = accept ? accept(edited, shown) : edited;
        setTyped(accepted);
        form.set({ [name]: meant(accepted), ...alsoSet?.(edited) } as Partial<Values>);
      }}
      onBlur={() => {
        setTyped(value);
        form.leave(name);
        onLeave?.();
      }}
      onSubmitEditing={() => (next ? form.input(next)?.focus() : onSubmit?.())}
      error={refusal ?? (fault && text(fault))}
      touched
    >
      {hasEye ? <Eye isOpen={isShown} onPress={() => setShown(!isShown)} /> : children}
    </FormTextInput>
  );
  return label ? <Titled title={text(label)}>{field}</Titled> : field;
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
