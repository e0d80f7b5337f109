import { Section } from './Section';

export function Audiences() {
  return <Section title="Audiences" />;
}
