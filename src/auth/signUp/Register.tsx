import { useState } from 'react';
import { useController, useForm, type UseFormReturn, useWatch } from 'react-hook-form';
import { StyleSheet } from 'react-native';
import { wp } from '@/core/theme/size';
import { RadioRow } from '@/core/ui/RadioRow';
import { Text } from '@/core/ui/Text';
import { currentLanguage, useText } from '@/i18n/i18n';
import { storeUser } from '../api';
import { checkedBy } from '../form/rules';
import { type AccountValues, emptyAccount, storeUserRequest } from './accountRequests';
import { AccountInformationForm } from './AccountInformationForm';
import { CreateAccountForm } from './CreateAccountForm';
import { registerRules } from './registerRules';
import { SignUpScreen, type Step } from './SignUpScreen';
import { useAccountCreation } from './useAccountCreation';
import { useCountryChoices } from './useCountryChoices';

const checked = checkedBy(registerRules);

const confirmations: Partial<Record<keyof AccountValues, keyof AccountValues>> = {
  user_email: 'user_email_confirm',
  user_password: 'user_password_confirm',
};

/** Another form for the same account. It is opened by its route's name alone. */
export function Register() {
  const [step, setStep] = useState<Step>(1);
  const countries = useCountryChoices();
  const form = useForm<AccountValues>({
    defaultValues: { ...emptyAccount, user_pays: '', phone_prefix: '', user_langue: currentLanguage() },
    mode: 'onTouched',
    resolver: checked,
  });
  const { create, isBusy, notice, clearNotice } = useAccountCreation(
    'Register',
    (kind) => (kind === 'taken' || kind === 'unwelcome') && setStep(1),
  );

  const finishAccount = () =>
    void form.handleSubmit(() => {
      clearNotice();
      setStep(2);
    })();

  /** A confirmation can become wrong when what it confirms changes. */
  const checkConfirmation = (field: keyof AccountValues) => {
    const confirmation = confirmations[field];
    if (confirmation && form.getValues(confirmation)) void form.trigger(confirmation);
  };

  const submit = () => {
    const values = form.getValues();
    void create(values.user_email, (signal) => storeUser(storeUserRequest(values), signal));
  };

  return (
    <SignUpScreen step={step} onFirstStep={() => setStep(1)} notice={notice} isWhite>
      {step === 1 ? (
        <AccountInformationForm form={form} onLeave={checkConfirmation} hasEyes onNext={finishAccount} />
      ) : (
        <CreateAccountForm
          form={form}
          countries={countries}
          onCountry={(prefix) => form.setValue('phone_prefix', prefix ?? '')}
          prefix={<Prefix form={form} />}
          isBusy={isBusy}
          onCreate={submit}
        >
          <CivilityRow form={form} />
        </CreateAccountForm>
      )}
    </SignUpScreen>
  );
}

/** Without one, zeros keep its place; they are not sent. */
function Prefix({ form }: { form: UseFormReturn<AccountValues> }) {
  return <Text>{useWatch({ control: form.control, name: 'phone_prefix' }) || '+00'}</Text>;
}

const civilities = [
  { value: 'M', label: 'register:radio.male' },
  { value: 'F', label: 'register:radio.female' },
  { value: 'A', label: 'register:radio.other' },
] as const;

function CivilityRow({ form }: { form: UseFormReturn<AccountValues> }) {
  const text = useText();
  const { field } = useController({ control: form.control, name: 'user_civility' });
  return (
    <RadioRow
      label={text('register:placeholder.user_civility')}
      content={civilities.map(({ value, label }) => ({ key: value, text: text(label) }))}
      radioButtonSelected={field.value}
      onChange={field.onChange}
      radioWrapperStyle={styles.box}
      containerStyle={styles.row}
    />
  );
}

const styles = StyleSheet.create({
  row: { width: wp(344), marginBottom: wp(20) },
  box: { flexGrow: 1 },
});
