import { Placeholder } from '@/core/ui/Placeholder';

export function ProfileBadge() {
  return <Placeholder title="Badges" />;
}
