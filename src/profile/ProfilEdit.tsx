import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilEdit() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Modifier le profil', 'Edit profile')} />;
}
