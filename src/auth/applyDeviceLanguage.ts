import { changeLanguage } from '@/i18n/i18n';
import { phoneLanguage } from '@/platform/device';

/** Each sign-in starts in the phone's language: French, or else English. */
export function applyDeviceLanguage() {
  changeLanguage(phoneLanguage().startsWith('fr') ? 'fr' : 'en');
}
