import { Placeholder } from '@/core/ui/Placeholder';
import { Screen } from '@/core/ui/Screen';
import { Header } from '@/header/Header';
import { useInLanguage } from '@/i18n/i18n';

export function Home() {
  const inLanguage = useInLanguage();
  return (
    <Screen>
      <Header sourceFrom="Home" />
      <Placeholder title={inLanguage('Potes', 'Buddies')} form="part" />
    </Screen>
  );
}
