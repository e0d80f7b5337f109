import { inLanguage, text } from '@/i18n/i18n';
import { showAlert, showToast } from '@/platform/dialogs';
import { download, type DownloadResult, saveToLibrary } from '@/platform/downloads';
import { shareFile } from '@/platform/share';
import { session } from '../session/session';
import { showPermissionRequired } from './showPermissionRequired';

const showSaved = () =>
  showAlert(
    inLanguage('Téléchargement terminé', 'Finished downloading'),
    inLanguage('Fichier enregistré avec succès.', 'File saved successfully.'),
  );

/**
 * Shows the result of a download, unless the user has signed out meanwhile. After the share sheet (`offered`) it shows
 * nothing: the app can't know whether the file was saved.
 */
async function showResult(saving: Promise<DownloadResult>, onSaved = showSaved): Promise<void> {
  const signal = session.signal();
  const result = await saving.catch(() => 'failed');
  if (signal.aborted) return;
  if (result === 'saved') {
    onSaved();
  } else if (result === 'refused') {
    showPermissionRequired('saving');
  } else if (result === 'failed') {
    showAlert(
      inLanguage('Échec du téléchargement', 'Download failed'),
      inLanguage("Le fichier n'a pas pu être enregistré.", 'The file could not be saved.'),
    );
  }
}

async function save(address: string, { library }: { library: boolean }, onSaved?: () => void): Promise<void> {
  if (!address) return;
  showToast(inLanguage('Téléchargement en cours...', 'Downloading...'), { onIos: 'nothing' });
  await showResult(download(address, { description: 'Downloading file...', library }), onSaved);
}

/** Saves a remote picture or video to the downloads, or to the photo library on iOS. */
export const downloadFileLibrary = (address: string) => save(address, { library: true });

/** Saves a sound or document, which the photo library of iOS doesn't accept. */
export const downloadSoundOrDocument = (address: string) => save(address, { library: false });

/** Saves a file from an opinion's menu, which has its own texts for the result. */
export const downloadOpinionAudio = (address: string) =>
  save(address, { library: false }, () => showAlert(text('opinion:mediaTelechargeeAvecSucces')));

/** Saves the picture of a comment. */
export async function downloadImage(address: string): Promise<void> {
  // English in both languages.
  const rationale = {
    title: 'Storage Permission Required',
    message: 'App needs access to your storage to download Photos',
  };
  // A toast, not a dialog: on iOS it could still be open when the result is shown in a dialog.
  showToast(text('opinion:telechargementEnCours'), { onIos: 'nothing' });
  await showResult(download(address, { description: 'Image', library: true, rationale }), () =>
    showAlert(text('opinion:alert'), text('opinion:imageTelechargeeAvecSucces')),
  );
}

/** Opens the share sheet for a local file, so that the user can save it elsewhere. */
export const offerFile = (uri: string, name?: string) => showResult(shareFile(uri, name).then(() => 'offered'));

/** Saves a local file to the photo library. */
export async function saveToLibraryAsync(uri: string): Promise<void> {
  if (uri) await showResult(saveToLibrary(uri));
}
