import { Screen } from '@/core/ui/Screen';

/** An empty screen. Its route must exist, but nothing opens it. */
export function ShareOpinion() {
  return <Screen title="Share opinion" />;
}
