import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Screen } from '@/core/ui/Screen';
import { changeLanguage, useInLanguage, useLanguage } from '@/i18n/i18n';
import { type PageName, pages } from './pages';

/** Every shared control in all its states, to look at and compare. */
export function Controls({ first = 'Pieces' }: { first?: PageName }) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, toggleTheme } = useTheme();
  const [name, setName] = useState(first);
  const Page = pages[name];

  return (
    <Screen scroll title={inLanguage('Les commandes de l’application', 'Controls of the app')} onBack={() => {}}>
      <View style={styles.row}>
        {(Object.keys(pages) as PageName[]).map((other) => (
          <Button
            key={other}
            text={other}
            onPress={() => setName(other)}
            look={other === name ? 'filled' : 'plain'}
            style={styles.tab}
          />
        ))}
      </View>
      <View style={styles.row}>
        <Button text={`Theme: ${theme}`} onPress={toggleTheme} />
        <Button text={`Language: ${language}`} onPress={() => changeLanguage(language === 'fr' ? 'en' : 'fr')} />
      </View>
      <Page />
    </Screen>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: wp(8), paddingTop: hp(10) },
  tab: { width: 'auto' },
});
