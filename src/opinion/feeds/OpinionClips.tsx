import { Placeholder } from '@/core/ui/Placeholder';

export function OpinionClips() {
  return <Placeholder title="Clips" />;
}
