import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { openInApp } from '@/platform/links';

/** Opens a web page in the app's browser, or shows why that failed. Use this for every link. */
export function openWebPage(address: string): void {
  openInApp(address).catch((failure: Error) => showAlert(inLanguage('Erreur', 'Error'), failure.message));
}
