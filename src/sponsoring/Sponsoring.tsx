import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function Sponsoring() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Sponsoriser', 'Sponsor')} />;
}
