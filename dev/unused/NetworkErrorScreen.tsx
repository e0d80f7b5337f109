import { FailedState } from '@/core/ui/FailedState';
import { useText } from '@/i18n/i18n';

/** A full-screen error for a failed connection. */
export function NetworkErrorScreen({ onRetry }: { onRetry: () => void }) {
  const text = useText();
  return <FailedState text={text('profil:aProblemHasOccurred')} onRetry={onRetry} />;
}
