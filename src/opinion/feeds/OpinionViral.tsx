import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function OpinionViral() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Virales', 'Viral')} form="part" />;
}
