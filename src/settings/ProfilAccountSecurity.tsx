import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilAccountSecurity() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Mot de passe', 'Password')} />;
}
