import { Placeholder } from '@/core/ui/Placeholder';

export function Agora() {
  return <Placeholder title="Agoras" form="start" />;
}
