import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function SearchCategory() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Catégories', 'Categories')} />;
}
