import { Screen } from '@/core/ui/Screen';
import { useInLanguage } from '@/i18n/i18n';
import { SearchStack } from './SearchStack';

export function Search() {
  const inLanguage = useInLanguage();
  return (
    <Screen title={inLanguage('Recherche', 'Search')}>
      <SearchStack />
    </Screen>
  );
}
