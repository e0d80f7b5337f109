import { Placeholder } from '@/core/ui/Placeholder';

export function SearchPage() {
  return <Placeholder title="Pages" form="part" />;
}
