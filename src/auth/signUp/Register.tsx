import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { type Form, useFieldValue, useForm } from '@/core/form/useForm';
import { wp } from '@/core/theme/size';
import { RadioRow } from '@/core/ui/RadioRow';
import { Text } from '@/core/ui/Text';
import { currentLanguage, useText } from '@/i18n/i18n';
import { storeUser } from '../api';
import { AccountInformationForm } from './AccountInformationForm';
import { type AccountValues, emptyAccount, storeUserRequest } from './accountRequests';
import { CreateAccountForm } from './CreateAccountForm';
import { registerRules } from './registerRules';
import { SignUpScreen, type Step } from './SignUpScreen';
import { useAccountCreation } from './useAccountCreation';
import { useCountryChoices } from './useCountryChoices';

/** An alternative to `CreateAccount`. No button leads to it: it opens by its route name only. */
export function Register() {
  const [step, setStep] = useState<Step>(1);
  const countries = useCountryChoices();
  const form = useForm<AccountValues>(
    { ...emptyAccount, user_pays: '', phone_prefix: '', user_langue: currentLanguage() },
    registerRules,
  );
  const { create, isBusy, notice, clearNotice } = useAccountCreation('Register', (kind) => {
    // The first step has the fields that may be refused.
    if (kind !== 'unanswered' && kind !== 'other') setStep(1);
  });

  const showSecondStep = () => {
    if (!form.validate()) return;
    clearNotice();
    setStep(2);
  };

  const submit = () => {
    const values = form.values();
    void create(values, (signal) => storeUser(storeUserRequest(values), signal));
  };

  return (
    <SignUpScreen step={step} onFirstStep={() => setStep(1)} notice={notice} isWhite>
      {step === 1 ? (
        <AccountInformationForm form={form} canShowPasswords onNext={showSecondStep} />
      ) : (
        <CreateAccountForm
          form={form}
          countries={countries}
          onCountry={(prefix) => form.set({ phone_prefix: prefix ?? '' })}
          prefixElement={<Prefix form={form} />}
          isBusy={isBusy}
          onCreate={submit}
        >
          <CivilityRow form={form} />
        </CreateAccountForm>
      )}
    </SignUpScreen>
  );
}

/** Shows "+00" until a country is chosen. The zeros are not sent. */
function Prefix({ form }: { form: Form<AccountValues> }) {
  return <Text>{useFieldValue(form, 'phone_prefix') || '+00'}</Text>;
}

const civilities = [
  { value: 'M', label: 'register:radio.male' },
  { value: 'F', label: 'register:radio.female' },
  { value: 'A', label: 'register:radio.other' },
] as const;

function CivilityRow({ form }: { form: Form<AccountValues> }) {
  const text = useText();
  return (
    <RadioRow
      label={text('register:placeholder.user_civility')}
      content={civilities.map(({ value, label }) => ({ key: value, text: text(label) }))}
      radioButtonSelected={useFieldValue(form, 'user_civility')}
      onChange={(user_civility) => form.set({ user_civility })}
      radioWrapperStyle={styles.box}
      containerStyle={styles.row}
    />
  );
}

const styles = StyleSheet.create({
  row: { width: wp(344), maxWidth: '100%', marginBottom: wp(20) },
  box: { flexGrow: 1 },
});
