import { Button } from '@/core/ui/Button';
import { EmptyState } from '@/core/ui/EmptyState';
import { useInLanguage, useText } from '@/i18n/i18n';

/** Fills a screen that the network has failed. */
export function NetworkErrorScreen({ onRetry }: { onRetry: () => void }) {
  const text = useText();
  const inLanguage = useInLanguage();
  return (
    <EmptyState icon={{ name: 'alert-circle' }} text={text('profil:aProblemHasOccurred')}>
      <Button text={inLanguage('Réessayer', 'Try again')} onPress={onRetry} />
    </EmptyState>
  );
}
