import { StyleSheet } from 'react-native';
import { FormButton } from '@/auth/form/FormButton';
import { FormScreen } from '@/auth/form/FormScreen';
import { Header } from '@/auth/form/Header';
import { ProviderButtons } from '@/auth/signIn/ProviderButtons';
import { FormField } from '@/core/form/FormField';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Return } from '@/core/ui/Return';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { useAddAccount } from './useAddAccount';

/** Adds an account to those that the user can switch to on this phone. The current session doesn't change. */
export function AddAccount() {
  const text = useText();
  const { goBack } = useAppNavigation();
  const { quiet, danger } = useTheme();
  const { form, running, notice, addWithPassword, addWithProvider } = useAddAccount();

  return (
    <FormScreen>
      <Return onPress={goBack} style={styles.back} />
      <Header style={styles.logo} />
      <Text role="heading" type="heading" style={styles.centred}>
        {text('profilParam:addAnAccount')}
      </Text>
      <Text color={quiet} style={[styles.centred, styles.paragraph]}>
        {text('profilParam:addAnAccountDesc')}
      </Text>
      {notice && (
        <Text role="alert" color={danger} style={[styles.centred, styles.paragraph]}>
          {text(notice)}
        </Text>
      )}
      <FormField
        form={form}
        name="user_email"
        kind="email"
        placeholder="login:placeholder.user_email"
        next="user_password"
      />
      <FormField
        form={form}
        name="user_password"
        kind="password"
        placeholder="login:placeholder.user_password"
        onSubmit={addWithPassword}
      />
      <FormButton text={text('login:loginButton')} isBusy={running === 'email'} onPress={addWithPassword} />
      <Text color={quiet} style={styles.or}>{`- ${text('login:or')} -`}</Text>
      <ProviderButtons isStacked waitingFor={running} onPress={addWithProvider} />
    </FormScreen>
  );
}

const styles = StyleSheet.create({
  back: { alignSelf: 'flex-start' },
  // Shows the logo at 150 instead of 200 points.
  logo: { transform: [{ scale: 0.75 }], marginVertical: -wp(25), pointerEvents: 'none' },
  centred: { textAlign: 'center' },
  paragraph: { marginBottom: space.l },
  or: { marginVertical: space.m },
});
