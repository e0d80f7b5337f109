import { Section } from './Section';

export function Searching() {
  return <Section title="Searching" />;
}
