import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function PageSetting() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Paramètres de la page', 'Page settings')} />;
}
