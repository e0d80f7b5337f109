import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function Public() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Publique', 'Public')} />;
}
