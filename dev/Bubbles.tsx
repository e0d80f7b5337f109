import { Section } from './Section';

export function Bubbles() {
  return <Section title="Bubbles" />;
}
