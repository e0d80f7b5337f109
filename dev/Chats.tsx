import { Section } from './Section';

export function Chats() {
  return <Section title="Chats" />;
}
