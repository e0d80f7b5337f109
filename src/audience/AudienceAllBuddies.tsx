import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceAllBuddies() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Potes', 'Buddies')} />;
}
