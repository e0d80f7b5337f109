import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function CreatePage() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Créer une page', 'Create a page')} />;
}
