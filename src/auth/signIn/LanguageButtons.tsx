import { StyleSheet, View } from 'react-native';
import { session } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { changeLanguage, useLanguage } from '@/i18n/i18n';
import type { Language } from '@/i18n/texts';

const languages: { code: Language; name: string }[] = [
  { code: 'en', name: 'English (US)' },
  { code: 'fr', name: 'Français (France)' },
];

export function LanguageButtons() {
  const language = useLanguage();
  const { accent, quiet } = useTheme();
  const choose = (code: Language) => {
    changeLanguage(code);
    session.dispatch({ type: 'UPDATE_LANGAGE', payload: code }); // the session's user record has it too
  };
  return (
    <View role="radiogroup" style={styles.row}>
      {languages.map(({ code, name }) => {
        const isChosen = code === language;
        return (
          <Touch key={code} role="radio" aria-checked={isChosen} style={styles.button} onPress={() => choose(code)}>
            <Text type="label" color={isChosen ? accent : quiet} style={isChosen && styles.chosen}>
              {name}
            </Text>
          </Touch>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  button: { justifyContent: 'center', paddingHorizontal: space.m },
  chosen: { textDecorationLine: 'underline' },
});
