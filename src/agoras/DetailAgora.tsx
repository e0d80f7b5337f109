import { Placeholder } from '@/core/ui/Placeholder';

export function DetailAgora() {
  return <Placeholder title="Agora" />;
}
