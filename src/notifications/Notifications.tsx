import { Placeholder } from '@/core/ui/Placeholder';

export function Notifications() {
  return <Placeholder title="Notifications" />;
}
