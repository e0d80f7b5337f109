import { inLanguage, text } from '@/i18n/i18n';
import { showAlert, showToast } from '@/platform/dialogs';
import { download, type DownloadEnd, saveToLibrary } from '@/platform/downloads';
import { shareFile } from '@/platform/share';
import { session } from '../session/session';
import { showPermissionRequired } from './showPermissionRequired';

const showSaved = () =>
  showAlert(
    inLanguage('Téléchargement terminé', 'Finished downloading'),
    inLanguage('Fichier enregistré avec succès.', 'File saved successfully.'),
  );

/** Tells the user how a download ended, unless they have signed out since. */
async function tellEnd(work: Promise<DownloadEnd>, onSaved = showSaved): Promise<void> {
  const signal = session.signal();
  const end = await work.catch(() => 'failed');
  if (signal.aborted) return;
  if (end === 'saved') {
    onSaved();
  } else if (end === 'refused') {
    showPermissionRequired('saving');
  } else if (end === 'failed') {
    showAlert(
      inLanguage('Échec du téléchargement', 'Download failed'),
      inLanguage("Le fichier n'a pas pu être enregistré.", 'The file could not be saved.'),
    );
  }
}

async function save(address: string, library: boolean, onSaved?: () => void): Promise<void> {
  if (!address) return;
  showToast(inLanguage('Téléchargement en cours...', 'Downloading...'), 'nothing');
  await tellEnd(download(address, { description: 'Downloading file...', library }), onSaved);
}

/** Keeps a remote picture or video on the phone, where the user finds it: among the downloads, or the photos on iOS. */
export const downloadFileLibrary = (address: string) => save(address, true);

/** A sound or a document, which the photos of iOS don't take. */
export const downloadAudio = (address: string) => save(address, false);

/** The same from an opinion's menu, which has words of its own for the end. */
export const downloadOpinionAudio = (address: string) =>
  save(address, false, () => showAlert(text('opinion:mediaTelechargeeAvecSucces')));

/** The picture of a comment. */
export async function downloadImage(address: string): Promise<void> {
  const rationale = {
    title: 'Storage Permission Required',
    message: 'App needs access to your storage to download Photos',
  };
  // No dialog: on iOS it would still stand under the one that tells the end.
  showToast(text('opinion:telechargementEnCours'), 'nothing');
  await tellEnd(download(address, { description: 'Image', library: true, rationale }), () =>
    showAlert(text('opinion:alert'), text('opinion:imageTelechargeeAvecSucces')),
  );
}

/** Offers a file of the phone, by its name, on the sheet that can save it elsewhere. */
export const offerFile = (uri: string, name?: string) => tellEnd(shareFile(uri, name).then(() => 'offered'));

/** Puts a file of the phone into its photo library. */
export async function saveToLibraryAsync(uri: string): Promise<void> {
  if (uri) await tellEnd(saveToLibrary(uri));
}
