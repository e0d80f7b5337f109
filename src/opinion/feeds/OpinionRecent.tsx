import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function OpinionRecent() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Récentes', 'Recent')} form="part" />;
}
