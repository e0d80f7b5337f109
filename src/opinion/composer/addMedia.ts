import { attachFromLibrary } from '@/core/media/attachFromLibrary';
import { attachSound } from '@/core/media/attachSound';
import { cancelSubmit } from '@/core/media/pendingFiles';
import { inLanguage } from '@/i18n/i18n';
import { compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';
import { pictureSize, readMedia } from '@/platform/mediaInfo';
import type { PickOptions } from '@/platform/picker';
import { firstEmptySlot, type MediaSlot, opinionSlots } from './draft';
import type { DraftStore } from './draftStore';

/** Whether another picture or video fits. If not, an alert says so. */
export function checkFreeSlot(store: DraftStore): boolean {
  if (firstEmptySlot(store.getState())) return true;
  showAlert(
    inLanguage('Plus de place', 'No room left'),
    inLanguage(
      `Une opinion contient au plus ${opinionSlots.length} photos et vidéos. Retirez-en une pour en ajouter une autre.`,
      `An opinion holds ${opinionSlots.length} pictures and videos at most. Remove one to add another.`,
    ),
  );
  return false;
}

/** Adds the size, and for a video also the length and the thumbnail, unless the picker has reported them. */
async function withDetails(file: MediaFile): Promise<MediaFile> {
  const hasSize = file.width && file.height;
  if (file.kind === 'image') return hasSize ? file : { ...file, ...(await pictureSize(file.uri)) };
  if (hasSize && file.seconds && file.bytes && file.thumbnail) return file;
  const { width, height, seconds, bytes, thumbnail } = await readMedia(file.uri);
  return { ...file, width, height, seconds, bytes, thumbnail };
}

/** For pictures of the camera. All other files are compressed only when the opinion is published. */
async function compressPicture(picture: MediaFile): Promise<MediaFile> {
  const uri = await compress('image', picture.uri);
  return { ...picture, uri, bytes: undefined, ...(await pictureSize(uri)) };
}

/**
 * Adds the file at once. Its size, length and thumbnail are added when they are known, or stay empty if reading fails.
 */
async function add(store: DraftStore, file: MediaFile, complete: typeof withDetails, slot?: MediaSlot) {
  store.dispatch({ type: 'addMedia', file, slot });
  const completed = await complete(file).catch(() => file);
  if (completed !== file) store.dispatch({ type: 'completeMedia', file, completed });
}

export const addCapture = (store: DraftStore, capture: MediaFile) =>
  add(store, capture, capture.kind === 'image' ? compressPicture : withDetails);

export async function addSharedFile(store: DraftStore, file: MediaFile) {
  if (checkFreeSlot(store)) await add(store, file, withDetails);
}

/** Picks a picture or video from the phone's library. Without a slot, it goes into the first empty one. */
export async function handleOpenMediaPicker(store: DraftStore, kind: PickOptions['kind'], slot?: MediaSlot) {
  if (!slot && !checkFreeSlot(store)) return;
  await attachFromLibrary(store, kind, (file) => {
    // Other files may have filled the draft before this one arrived.
    if (slot || checkFreeSlot(store)) return add(store, file, withDetails, slot);
    cancelSubmit(store); // the opinion must not be published without this file
  });
}

export const pickAudioFile = (store: DraftStore): Promise<void> =>
  attachSound({ form: store }, (file) => store.dispatch({ type: 'pickAudio', file }));
