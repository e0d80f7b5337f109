import { Placeholder } from '@/core/ui/Placeholder';
import { Screen } from '@/core/ui/Screen';
import { Header } from '@/header/Header';

export function Agora() {
  return (
    <Screen>
      <Header sourceFrom="Agora" />
      <Placeholder title="Agoras" form="part" />
    </Screen>
  );
}
