import { Placeholder } from '@/core/ui/Placeholder';

export function OneToOneMessage() {
  return <Placeholder title="Conversation" />;
}
