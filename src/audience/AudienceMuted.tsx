import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function AudienceMuted() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Masqués', 'Muted')} form="part" />;
}
