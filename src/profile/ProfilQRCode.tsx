import { Placeholder } from '@/core/ui/Placeholder';
import { useInLanguage } from '@/i18n/i18n';

export function ProfilQRCode() {
  const inLanguage = useInLanguage();
  return <Placeholder title={inLanguage('Code QR', 'QR code')} />;
}
