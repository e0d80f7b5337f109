import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ConfirmPaymentKessamo() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Paiement Kessamo', 'Kessamo payment')} />;
}
