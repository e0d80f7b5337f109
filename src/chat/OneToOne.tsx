import { Placeholder } from '@/core/ui/Placeholder';

export function OneToOne() {
  return <Placeholder title="One-to-one" form="start" />;
}
