import { StyleSheet, View } from 'react-native';
import { session } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { RadioButton } from '@/core/ui/RadioButton';
import { Screen } from '@/core/ui/Screen';
import { Text } from '@/core/ui/Text';
import { changeLanguage, useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import type { Language } from '@/i18n/texts';
import { leave } from './leave';

/** Theme, language and sign-out; the other settings are not built yet. */
export function ProfilParam() {
  const text = useText();
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, toggleTheme } = useTheme();
  const speak = (code: Language) => () => {
    changeLanguage(code);
    session.dispatch({ type: 'UPDATE_LANGAGE', payload: code });
  };
  return (
    <Screen title={inLanguage('Paramètres', 'Settings')} scroll style={styles.page}>
      <Text role="heading" type="heading">
        {inLanguage('Thème', 'Theme')}
      </Text>
      <View role="radiogroup" style={styles.choices}>
        <RadioButton
          text={inLanguage('Clair', 'Light')}
          radioSelected={theme === 'light'}
          onChange={() => theme !== 'light' && toggleTheme()}
        />
        <RadioButton
          text={inLanguage('Sombre', 'Dark')}
          radioSelected={theme === 'dark'}
          onChange={() => theme !== 'dark' && toggleTheme()}
        />
      </View>
      <Text role="heading" type="heading">
        {inLanguage('Langue', 'Language')}
      </Text>
      <View role="radiogroup" style={styles.choices}>
        <RadioButton text="Français" radioSelected={language === 'fr'} onChange={speak('fr')} />
        <RadioButton text="English" radioSelected={language === 'en'} onChange={speak('en')} />
      </View>
      <Button text={text('profilParam:logout')} onPress={leave} style={styles.signOut} />
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { paddingHorizontal: space.screenEdge, paddingTop: space.xl, gap: space.xs },
  choices: { marginBottom: space.l },
  signOut: { width: '100%' },
});
