import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceReceived() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Demandes reçues', 'Received requests')} form="part" />;
}
