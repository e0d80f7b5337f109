import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ConfirmPaymentMTN() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Paiement MTN', 'MTN payment')} />;
}
