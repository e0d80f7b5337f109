import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function SearchPeople() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Personnes', 'People')} form="part" />;
}
