import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function MembersListAgora() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Membres', 'Members')} />;
}
