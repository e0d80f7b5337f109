import { Placeholder } from '@/core/ui/Placeholder';

export function ViewOpinion() {
  return <Placeholder title="Opinion" />;
}
