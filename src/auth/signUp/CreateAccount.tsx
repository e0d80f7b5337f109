import { useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { ChoiceField } from '@/core/form/ChoiceField';
import { type Form, useFieldValue } from '@/core/form/useForm';
import { MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { inputTextStyle } from '@/core/ui/FormTextInput';
import { TouchArea } from '@/core/ui/TouchArea';
import { changeLanguage, currentLanguage, useInLanguage, useText } from '@/i18n/i18n';
import { createAccount } from '../api';
import { useIpAddress } from '../useIpAddress';
import { AccountInformationForm } from './AccountInformationForm';
import { type AccountValues, createAccountRequest, emptyAccount } from './accountRequests';
import { CreateAccountForm } from './CreateAccountForm';
import { SignUpScreen, type Step } from './SignUpScreen';
import { useAccountCreation } from './useAccountCreation';
import { useAccountForm } from './useAccountForm';
import { useCountryChoices } from './useCountryChoices';
import { editUsername } from './username';

/** Ivory Coast is preselected. */
const defaultCountry = { user_pays: 42, phone_prefix: '+225' };

export function CreateAccount() {
  const text = useText();
  const [step, setStep] = useState<Step>(1);
  const userIp = useIpAddress();
  const countries = useCountryChoices();
  const { form, onFieldLeft } = useAccountForm({ ...emptyAccount, ...defaultCountry, user_langue: currentLanguage() });
  const { create, isBusy, notice, clearNotice } = useAccountCreation('CreateAccount', (kind) => {
    // The first step has the fields that may be refused. After a lost connection, the user can try again here.
    if (kind !== 'unanswered') setStep(1);
  });

  const submit = () => {
    const values = form.values();
    void create(values, (signal) => createAccount(createAccountRequest(values, userIp), signal));
  };

  return (
    <SignUpScreen
      step={step}
      onFirstStep={() => setStep(1)}
      subtitle="register:enterAccountInformation"
      notice={step === 1 ? notice : null}
    >
      {step === 1 ? (
        <AccountInformationForm
          form={form}
          onLanguage={(language) => language && changeLanguage(language)}
          onFieldLeft={onFieldLeft}
          transformUsername={editUsername}
          onNext={() => {
            clearNotice();
            if (form.validate()) setStep(2);
          }}
        />
      ) : (
        <CreateAccountForm
          form={form}
          countries={countries}
          onCountry={(prefix) => prefix && form.set({ phone_prefix: prefix })}
          prefixElement={<PrefixInput form={form} />}
          isBusy={isBusy}
          onCreate={submit}
        >
          <ChoiceField
            form={form}
            name="user_civility"
            placeholder={text('register:placeholder.user_civility')}
            choices={[
              { value: 'M', label: text('register:radio.male') },
              { value: 'F', label: text('register:radio.female') },
              { value: 'A', label: text('register:radio.other') },
            ]}
          />
        </CreateAccountForm>
      )}
    </SignUpScreen>
  );
}

function PrefixInput({ form }: { form: Form<AccountValues> }) {
  const inLanguage = useInLanguage();
  const { colors } = useTheme();
  return (
    // Otherwise the frame around both fields would focus the phone number.
    <TouchArea>
      <TextInput
        value={useFieldValue(form, 'phone_prefix')}
        onChangeText={(phone_prefix) => form.set({ phone_prefix })}
        keyboardType="phone-pad"
        autoComplete="tel-country-code"
        maxFontSizeMultiplier={1.5}
        aria-label={inLanguage('Indicatif du pays', 'Country code')}
        style={[styles.prefix, { color: colors.primaryTextColor }]}
      />
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  prefix: { ...inputTextStyle, padding: 0, minHeight: MIN_TOUCH_SIZE },
});
