import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ScheduleOpinion() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Opinions programmées', 'Scheduled opinions')} />;
}
