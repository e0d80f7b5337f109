import { Placeholder } from '@/core/ui/Placeholder';
import { Screen } from '@/core/ui/Screen';
import { Header } from '@/header/Header';
import { useInLanguage } from '@/i18n/i18n';

export function Public() {
  const inLanguage = useInLanguage();
  return (
    <Screen>
      <Header />
      <Placeholder title={inLanguage('Publique', 'Public')} form="part" />
    </Screen>
  );
}
