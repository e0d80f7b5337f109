import { Placeholder } from '@/core/ui/Placeholder';

export function SearchAgora() {
  return <Placeholder title="Agoras" form="part" />;
}
