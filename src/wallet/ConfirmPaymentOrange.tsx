import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ConfirmPaymentOrange() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Paiement Orange', 'Orange payment')} />;
}
