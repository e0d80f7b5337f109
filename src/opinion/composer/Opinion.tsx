import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function Opinion() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Nouvelle opinion', 'New opinion')} />;
}
