import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { openInApp } from '@/platform/links';

/** The way to every web page. */
export function openWebPage(address: string): void {
  openInApp(address).catch((failure: Error) => showAlert(inLanguage('Erreur', 'Error'), failure.message));
}
