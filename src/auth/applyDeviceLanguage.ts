import { changeLanguage } from '@/i18n/i18n';
import { phoneLanguage } from '@/platform/device';

/** Whoever opens the sign-in screen is spoken to in the phone's language. */
export function applyDeviceLanguage() {
  changeLanguage(phoneLanguage().startsWith('fr') ? 'fr' : 'en');
}
