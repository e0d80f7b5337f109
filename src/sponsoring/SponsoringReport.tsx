import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function SponsoringReport() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Rapport', 'Report')} />;
}
