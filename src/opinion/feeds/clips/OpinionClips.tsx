import { useInLanguage } from '@/i18n/i18n';
import { ClipPager } from './ClipPager';

export function OpinionClips() {
  const inLanguage = useInLanguage();
  return <ClipPager title="Clips" emptyText={inLanguage('Pas de clip disponible', 'No clip available')} />;
}
