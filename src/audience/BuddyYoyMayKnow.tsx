import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function BuddyYoyMayKnow() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Potes à connaître', 'Buddies you may know')} />;
}
