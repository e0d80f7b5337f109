import { ChoiceField } from '@/core/form/ChoiceField';
import { FormField } from '@/core/form/FormField';
import type { Form } from '@/core/form/useForm';
import { useSubmitTyped } from '@/core/ui/keyboard';
import { useText } from '@/i18n/i18n';
import type { Language } from '@/i18n/texts';
import { FormButton } from '../form/FormButton';
import type { AccountValues } from './accountRequests';

const fields = [
  { name: 'user_surname', kind: 'givenName' },
  { name: 'user_name', kind: 'familyName' },
  { name: 'user_username', kind: 'username' },
  { name: 'user_email', kind: 'email' },
  { name: 'user_email_confirm', kind: 'email' },
  { name: 'user_password', kind: 'newPassword' },
  { name: 'user_password_confirm', kind: 'newPassword' },
] as const;

export type AccountField = (typeof fields)[number]['name'];

type Props = {
  form: Form<AccountValues>;
  onLanguage?: (language: Language | null) => void;
  onFieldLeft?: (field: AccountField) => void;
  /** Returns the username after an edit, for example without invalid characters. */
  transformUsername?: (typed: string, before: string) => string;
  /** Adds a button to each password field that shows the password. */
  canShowPasswords?: boolean;
  onNext: () => void;
};

/** The first step of a sign-up: names, e-mail address and password. */
export function AccountInformationForm({
  form,
  onLanguage,
  onFieldLeft,
  transformUsername,
  canShowPasswords = false,
  onNext,
}: Props) {
  const text = useText();
  const submit = useSubmitTyped(onNext);
  return (
    <>
      <ChoiceField
        form={form}
        name="user_langue"
        placeholder={text('register:placeholder.user_langue')}
        choices={[
          { value: 'fr', label: text('register:langage.fr') },
          { value: 'en', label: text('register:langage.en') },
        ]}
        onChoose={onLanguage}
      />
      {fields.map(({ name, kind }, index) => (
        <FormField
          key={name}
          form={form}
          name={name}
          kind={kind}
          placeholder={`register:placeholder.${name}`}
          canShowPassword={canShowPasswords && kind === 'newPassword'}
          transform={name === 'user_username' ? transformUsername : undefined}
          next={fields[index + 1]?.name}
          onSubmit={submit}
          onBlurred={() => onFieldLeft?.(name)}
        />
      ))}
      <FormButton text={text('register:buttonNext')} onPress={submit} />
    </>
  );
}
