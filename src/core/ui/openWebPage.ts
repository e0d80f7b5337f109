import { showAlert } from '@/platform/dialogs';
import { openInApp } from '@/platform/links';

/** The way to every web page. */
export function openWebPage(address: string): void {
  openInApp(address).catch((failure: Error) => showAlert('Erreur', failure.message));
}
