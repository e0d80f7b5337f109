import { Section } from './Section';

export function Charts() {
  return <Section title="Charts" />;
}
