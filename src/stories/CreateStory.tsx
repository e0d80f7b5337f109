import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function CreateStory() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Nouveau statut', 'New story')} />;
}
