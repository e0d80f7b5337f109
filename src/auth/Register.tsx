import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function Register() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Créer un compte', 'Create account')} />;
}
