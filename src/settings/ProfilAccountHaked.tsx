import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilAccountHaked() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Compte piraté', 'Hacked account')} />;
}
