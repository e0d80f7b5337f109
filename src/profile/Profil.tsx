import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function Profil() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Profil', 'Profile')} />;
}
