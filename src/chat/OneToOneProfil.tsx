import { Placeholder } from '@/core/ui/Placeholder';

export function OneToOneProfil() {
  return <Placeholder title="Conversation" />;
}
