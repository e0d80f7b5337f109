import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilDeletionType() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Désactiver ou supprimer', 'Deactivate or delete')} />;
}
