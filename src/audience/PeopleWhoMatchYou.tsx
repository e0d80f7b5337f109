import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function PeopleWhoMatchYou() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Ils vous correspondent', 'People who match you')} />;
}
