import { Screen } from '@/core/ui/Screen';

export function ShareOpinion() {
  return <Screen title="Share opinion" />;
}
