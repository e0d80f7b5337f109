import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Screen } from '@/core/ui/Screen';
import { changeLanguage, useInLanguage, useLanguage } from '@/i18n/i18n';
import { Fields } from './Fields';
import { Overlays } from './Overlays';
import { People } from './People';
import { Pieces } from './Pieces';
import { Routes } from './Routes';
import { States } from './States';

const pages = { Pieces, Fields, Overlays, States, People, Routes };
type PageName = keyof typeof pages;

/** Every shared control in all its states, to look at and compare. */
export function Controls() {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, toggleTheme, colors } = useTheme();
  const [name, setName] = useState<PageName>('Pieces');
  const Page = pages[name];

  return (
    <Screen scroll title={inLanguage('Les commandes de l’application', 'Controls of the app')} onBack={() => {}}>
      <View style={styles.row}>
        {(Object.keys(pages) as PageName[]).map((other) => (
          <Button
            key={other}
            text={other}
            onPress={() => setName(other)}
            style={[styles.tab, other !== name && { backgroundColor: 'transparent' }]}
            buttonTextStyle={other !== name && { color: colors.primaryTextColor }}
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
  tab: { width: wp(80) },
});
