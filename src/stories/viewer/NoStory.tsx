import { VideoBar } from '@/core/media/viewer/VideoViewer';
import { EmptyState } from '@/core/ui/EmptyState';
import { useInLanguage } from '@/i18n/i18n';

/** Shown instead of an expired story. */
export function NoStory({ onClose }: { onClose: () => void }) {
  const inLanguage = useInLanguage();
  return (
    <>
      <VideoBar title={inLanguage('Statut', 'Story')} onBack={onClose} />
      <EmptyState icon={{ name: 'search' }} text={inLanguage('Aucun statut disponible', 'No Story available')} />
    </>
  );
}
