import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilAccountDelete() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Fermer le compte', 'Close the account')} />;
}
