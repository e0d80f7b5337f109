import { Placeholder } from '@/core/ui/Placeholder';

export function ConfirmPassword() {
  return <Placeholder title="Confirmation" />;
}
