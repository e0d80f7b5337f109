import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function OpinionRandom() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Pour vous', 'For you')} form="start" />;
}
