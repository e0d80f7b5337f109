import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function OpinionStats() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Statistiques de l’opinion', 'Opinion statistics')} />;
}
