import { Section } from './Section';

export function Accounts() {
  return <Section title="Accounts" />;
}
