import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { fieldKinds } from '@/core/form/fieldKinds';
import { FormButton } from '@/auth/form/FormButton';
import { FormScreen } from '@/auth/form/FormScreen';
import { Header } from '@/auth/form/Header';
import { ProviderButtons } from '@/auth/signIn/ProviderButtons';
import { useMove } from '@/core/navigation/move';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Return } from '@/core/ui/Return';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import type { Fault } from './adding';
import { useAddAccount } from './useAddAccount';

/** Keeps one more account on the phone. The session stays as it is. */
export function AddAccount() {
  const text = useText();
  const { goBack } = useMove();
  const { quiet, danger } = useTheme();
  const { running, fault, withPassword, withProvider } = useAddAccount();
  const [user_email, setEmail] = useState('');
  const [user_password, setPassword] = useState('');
  const password = useRef<TextInput>(null);

  const errorOf = (field: Fault['field']) => (fault?.field === field ? text(fault.says) : undefined);
  const submit = () => withPassword({ user_email, user_password });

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
      {fault?.field === 'login' && (
        <Text role="alert" color={danger} style={[styles.centred, styles.paragraph]}>
          {text(fault.says)}
        </Text>
      )}
      <FormTextInput
        {...fieldKinds.email}
        placeholder={text('login:placeholder.user_email')}
        value={user_email}
        onChangeText={setEmail}
        submitBehavior="submit"
        onSubmitEditing={() => password.current?.focus()}
        error={errorOf('email')}
        touched
      />
      <FormTextInput
        {...fieldKinds.password}
        ref={password}
        secureTextEntry
        placeholder={text('login:placeholder.user_password')}
        value={user_password}
        onChangeText={setPassword}
        returnKeyType="done"
        onSubmitEditing={submit}
        error={errorOf('password')}
        touched
      />
      <FormButton text={text('login:loginButton')} isBusy={running === 'email'} onPress={submit} />
      <Text color={quiet} style={styles.or}>{`- ${text('login:or')} -`}</Text>
      <ProviderButtons isStacked waitingFor={running} onPress={withProvider} />
    </FormScreen>
  );
}

const styles = StyleSheet.create({
  back: { alignSelf: 'flex-start' },
  // 150 of its 200 points.
  logo: { transform: [{ scale: 0.75 }], marginVertical: -wp(25), pointerEvents: 'none' },
  centred: { textAlign: 'center' },
  paragraph: { marginBottom: space.l },
  or: { marginVertical: space.m },
});
