import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceAllFansOf() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Fan de', 'Fan of')} />;
}
