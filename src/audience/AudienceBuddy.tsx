import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceBuddy() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Potes', 'Buddies')} form="part" />;
}
