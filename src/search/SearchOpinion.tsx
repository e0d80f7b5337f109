import { Placeholder } from '@/core/ui/Placeholder';

export function SearchOpinion() {
  return <Placeholder title="Opinions" form="part" />;
}
