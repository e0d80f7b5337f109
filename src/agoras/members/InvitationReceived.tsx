import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function InvitationReceived() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Demandes', 'Requests')} />;
}
