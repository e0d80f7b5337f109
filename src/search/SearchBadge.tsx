import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function SearchBadge() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Recherche par badges', 'Search by badges')} />;
}
