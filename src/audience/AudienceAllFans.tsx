import { Placeholder } from '@/core/ui/Placeholder';

export function AudienceAllFans() {
  return <Placeholder title="Fans" />;
}
