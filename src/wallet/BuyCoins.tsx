import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function BuyCoins() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Acheter des pièces', 'Buy coins')} />;
}
