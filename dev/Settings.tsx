import { Section } from './Section';

export function Settings() {
  return <Section title="Settings" />;
}
