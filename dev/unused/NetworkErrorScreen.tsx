import { FailedState } from '@/core/ui/FailedState';
import { useText } from '@/i18n/i18n';

/** Fills a screen that the network has failed. */
export function NetworkErrorScreen({ onRetry }: { onRetry: () => void }) {
  const text = useText();
  return <FailedState text={text('profil:aProblemHasOccurred')} onRetry={onRetry} />;
}
