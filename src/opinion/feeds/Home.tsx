import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function Home() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Potes', 'Buddies')} form="start" />;
}
