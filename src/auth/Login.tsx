import { Entypo } from '@expo/vector-icons';
import { zodResolver } from '@hookform/resolvers/zod';
import { Image } from 'expo-image';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Controller, useForm } from 'react-hook-form';
import { Pressable, StyleSheet, type TextInput, View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { z } from 'zod';
import { useMove } from '@/core/navigation/move';
import { color } from '@/core/theme/color';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { foot } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Text } from '@/core/ui/Text';
import { changeLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { device, phoneLanguage } from '@/platform/device';
import { SystemBars } from '@/platform/screen';
import { settings } from '@/platform/settings';
import { publicAddress } from './api';
import { Header } from './Header';
import { LanguageButtons } from './LanguageButtons';
import { Terms } from './Terms';
import { type Credentials, useEmailSignIn } from './useEmailSignIn';

// Errors are keys, so that they follow a change of language.
const credentials = z.object({
  user_email: z.string().min(1, 'login:error.front').pipe(z.email('login:error.email.default')),
  user_password: z.string().min(1, 'login:error.front'),
});

export function Login() {
  const text = useText();
  const { navigate } = useMove();
  const { colors, isLightMode } = useTheme();
  const insets = useSafeAreaInsets();
  const { control, handleSubmit, setError } = useForm<Credentials>({
    defaultValues: { user_email: '', user_password: '' },
    mode: 'all',
    resolver: zodResolver(credentials),
  });
  const { signUp, isBusy, isRefused } = useEmailSignIn(setError);
  const [userIp, setUserIp] = useState(settings.PLACEHOLDER_IP);
  const [isHidden, setHidden] = useState(true);
  const passwordField = useRef<TextInput>(null);

  useLayoutEffect(() => changeLanguage(phoneLanguage().startsWith('fr') ? 'fr' : 'en'), []);
  useEffect(() => {
    const leaving = new AbortController();
    publicAddress(leaving.signal).then(setUserIp, () => {}); // the placeholder serves as well
    return () => leaving.abort();
  }, []);

  const submit = () => void handleSubmit((values) => signUp(values, userIp))();
  const errorText = (message: string | undefined) =>
    message && (message.startsWith('login:') ? text(message as TextKey) : message);

  return (
    <KeyboardAwareScrollView
      keyboardShouldPersistTaps="handled"
      bottomOffset={hp(20)}
      style={{ backgroundColor: colors.backgroundColor }}
      contentContainerStyle={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom + hp(10) }]}
    >
      <SystemBars icons={isLightMode ? 'dark' : 'light'} />
      <Header />
      {isRefused && (
        <Text accessibilityRole="alert" style={styles.refusal}>
          {text('login:error_default')}
        </Text>
      )}
      <Controller
        control={control}
        name="user_email"
        render={({ field, fieldState }) => (
          <FormTextInput
            placeholder={text('login:placeholder.user_email')}
            value={field.value}
            onChangeText={field.onChange}
            onBlur={field.onBlur}
            error={errorText(fieldState.error?.message)}
            touched={fieldState.isTouched}
            keyboardType="email-address"
            autoCapitalize="none"
            textContentType="emailAddress"
            autocomplete="email"
            onSubmitEditing={() => passwordField.current?.focus()}
          />
        )}
      />
      <Controller
        control={control}
        name="user_password"
        render={({ field, fieldState }) => (
          <FormTextInput
            ref={passwordField}
            placeholder={text('login:placeholder.user_password')}
            value={field.value}
            onChangeText={field.onChange}
            onBlur={field.onBlur}
            error={errorText(fieldState.error?.message)}
            touched={fieldState.isTouched}
            secureTextEntry={isHidden}
            autoCapitalize="none"
            textContentType="password"
            autocomplete="password"
            onSubmitEditing={submit}
          >
            <Pressable
              accessibilityRole="switch"
              accessibilityState={{ checked: !isHidden }}
              accessibilityLabel={text('login:placeholder.user_password')}
              hitSlop={10}
              onPress={() => setHidden(!isHidden)}
            >
              <Entypo name={isHidden ? 'eye-with-line' : 'eye'} size={24} color={color.grayDark} />
            </Pressable>
          </FormTextInput>
        )}
      />
      <Button text={text('login:loginButton')} disabled={isBusy} onPress={submit} style={styles.button} />
      <Text accessibilityRole="link" style={styles.forgot} onPress={() => navigate('Forgot')}>
        {text('login:forgotText')}
      </Text>
      <Text style={styles.or}>{`- ${text('login:or')} -`}</Text>
      <Button text={text('register:registerText')} onPress={() => navigate('CreateAccount')} style={styles.button} />
      <View style={styles.foot}>
        <Terms />
        <LanguageButtons />
        <Text size={12} style={styles.version}>
          Vokari <Text size={14}>®</Text> version {device.appVersion} - {new Date().getFullYear()}
        </Text>
        <Image source={foot} style={styles.picture} accessible={false} />
      </View>
    </KeyboardAwareScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', paddingHorizontal: wp(15) },
  refusal: { color: color.danger, textAlign: 'center', marginBottom: hp(12) },
  button: { width: wp(344), height: Math.max(hp(45), 44) },
  forgot: { color: color.primary, paddingVertical: hp(14) },
  or: { color: color.secondaryTextColor, marginBottom: hp(14) },
  foot: { marginTop: hp(24), alignItems: 'center' },
  version: { color: color.grayDark, textAlign: 'center', marginTop: hp(8) },
  picture: { width: wp(24), height: wp(30), borderRadius: wp(4), marginTop: hp(10) },
});
