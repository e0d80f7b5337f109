/*
 * The frame around the sample pages: a row of tabs taken from the keys of `pages`, two switches,
 * and the chosen page below. A page added to `pages` therefore gets its tab without a change here.
 * The chosen name is local state, while the theme and the language come from hooks.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Screen } from '@/core/ui/Screen';
import { changeLanguage, useInLanguage, useLanguage } from '@/i18n/i18n';
import { type PageName, pages } from './pages';

/** Shows one page of samples, with buttons for the other pages, the theme and the language. */
export function Controls({ initialPage = 'Basics' }: { initialPage?: PageName }) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, toggleTheme } = useTheme();
  // `initialPage` counts only at mounting. Later changes of the prop don't switch the page.
  const [name, setName] = useState(initialPage);
  // The capital letter matters: JSX treats a lowercase name as a built-in element. Choosing
  // another tab changes the component type, so React unmounts the old page and its local state is
  // lost.
  const Page = pages[name];

  return (
    <Screen
      scroll
      title={inLanguage('Les commandes de l’application', 'Controls of the app')}
      onBack={() => {}} // there is no other screen
      style={styles.page}
    >
      <View style={styles.row}>
        {(Object.keys(pages) as PageName[]).map((other) => (
          <Button
            key={other}
            text={other}
            onPress={() => setName(other)}
            variant={other === name ? 'filled' : 'plain'}
            style={styles.tab}
          />
        ))}
      </View>
      <ButtonRow style={styles.switches}>
        <Button variant="outlined" text={`Theme: ${theme}`} onPress={toggleTheme} />
        <Button
          variant="outlined"
          text={`Language: ${language}`}
          onPress={() => changeLanguage(language === 'fr' ? 'en' : 'fr')}
        />
      </ButtonRow>
      <View testID="samples">
        <Page />
      </View>
    </Screen>
  );
}

/**
 * A tab takes a fifth of the row's width, and without side padding the longer names have more
 * room.
 */
const styles = StyleSheet.create({
  page: { paddingBottom: space.xl },
  row: { flexDirection: 'row', flexWrap: 'wrap', padding: space.s },
  tab: { width: '20%', paddingHorizontal: 0 },
  switches: { paddingHorizontal: space.screenEdge },
});
