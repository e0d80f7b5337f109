import { VideoBar } from '@/core/media/viewer/VideoViewer';
import { EmptyState } from '@/core/ui/EmptyState';
import { useInLanguage } from '@/i18n/i18n';

/** In place of a story whose day is over. */
export function NoStory({ onClose }: { onClose: () => void }) {
  const inLanguage = useInLanguage();
  return (
    <>
      <VideoBar title={inLanguage('Statut', 'Story')} onBack={onClose} />
      <EmptyState icon={{ name: 'search' }} text={inLanguage('Aucun statut disponible', 'No Story available')} />
    </>
  );
}
