import { Placeholder } from '@/core/ui/Placeholder';
import { Screen } from '@/core/ui/Screen';
import { Header } from '@/header/Header';

export function OneToOne() {
  return (
    <Screen>
      <Header sourceFrom="OneToOne" />
      <Placeholder title="One-to-one" form="part" />
    </Screen>
  );
}
