import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AddAccount() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Ajouter un compte', 'Add an account')} />;
}
