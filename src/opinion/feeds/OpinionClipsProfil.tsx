import { Placeholder } from '@/core/ui/Placeholder';

export function OpinionClipsProfil() {
  return <Placeholder title="Clips" />;
}
