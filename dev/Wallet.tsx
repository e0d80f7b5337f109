import { Section } from './Section';

export function Wallet() {
  return <Section title="Wallet" />;
}
