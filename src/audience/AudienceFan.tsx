import { Placeholder } from '@/core/ui/Placeholder';

export function AudienceFan() {
  return <Placeholder title="Fans" form="part" />;
}
