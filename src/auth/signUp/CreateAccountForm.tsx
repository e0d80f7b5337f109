import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChoiceField } from '@/core/form/ChoiceField';
import { FormField } from '@/core/form/FormField';
import type { Form } from '@/core/form/useForm';
import type { CountryChoice } from '@/core/records/auth';
import { space, wp } from '@/core/theme/size';
import { FIELD_BORDER } from '@/core/ui/FormTextInput';
import { useSubmitTyped } from '@/core/ui/keyboard';
import { useText } from '@/i18n/i18n';
import { FormButton } from '../form/FormButton';
import { Terms } from '../form/Terms';
import type { AccountValues } from './accountRequests';

type Props = {
  form: Form<AccountValues>;
  countries: CountryChoice[];
  /** Called with the dialling prefix of the chosen country, or with null if the choice was cleared. */
  onCountry: (prefix: string | null) => void;
  /** The dialling prefix, shown before the phone number. */
  prefixElement: ReactElement;
  isBusy: boolean;
  onCreate: () => void;
  /** The field for the civility, which differs between `CreateAccount` and `Register`. */
  children: ReactNode;
};

/** The second step of a sign-up: optional information. */
export function CreateAccountForm({ form, countries, onCountry, prefixElement, isBusy, onCreate, children }: Props) {
  const text = useText();
  const submit = useSubmitTyped(onCreate);
  const prefixOf = (country: number | null) => countries.find(({ value }) => value === country)?.key ?? null;
  return (
    <>
      {children}
      <ChoiceField
        form={form}
        name="user_pays"
        placeholder={text('register:placeholder.user_pays')}
        choices={countries}
        onChoose={(country) => onCountry(prefixOf(country))}
      />
      <FormField
        form={form}
        name="phone"
        kind="phone"
        placeholder="register:placeholder.prof_telephone"
        next="user_ville"
        iconLeft={() => <View style={styles.prefix}>{prefixElement}</View>}
      />
      <FormField
        form={form}
        name="user_ville"
        kind="city"
        placeholder="register:placeholder.user_ville"
        onSubmit={submit}
      />
      <Terms of="register" />
      <FormButton text={text('register:buttonCreateAccount')} isBusy={isBusy} onPress={submit} style={styles.button} />
    </>
  );
}

const styles = StyleSheet.create({
  prefix: { width: wp(58), justifyContent: 'center', borderRightWidth: 1, borderColor: FIELD_BORDER },
  button: { marginTop: space.xl },
});
