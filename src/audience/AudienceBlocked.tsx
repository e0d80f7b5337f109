import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceBlocked() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Bloqués', 'Blocked')} form="part" />;
}
