import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceSent() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Demandes envoyées', 'Sent requests')} form="part" />;
}
