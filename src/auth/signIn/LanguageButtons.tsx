import { Pressable, StyleSheet, View } from 'react-native';
import { session } from '@/core/session/session';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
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
    session.dispatch({ type: 'UPDATE_LANGAGE', payload: code });
  };
  return (
    <View style={styles.row}>
      {languages.map(({ code, name }) => {
        const isChosen = code === language;
        return (
          <Pressable
            key={code}
            accessibilityRole="button"
            accessibilityState={{ selected: isChosen }}
            style={styles.button}
            onPress={() => choose(code)}
          >
            <Text size={13} color={isChosen ? accent : quiet} style={isChosen && styles.chosen}>
              {name}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center' },
  button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: wp(12) },
  chosen: { textDecorationLine: 'underline' },
});
