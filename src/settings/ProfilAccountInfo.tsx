import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilAccountInfo() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Informations du compte', 'Account information')} />;
}
