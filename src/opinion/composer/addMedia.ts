import { pickFromLibrary } from '@/core/media/pickFromLibrary';
import { pickSound } from '@/core/media/pickSound';
import { inLanguage } from '@/i18n/i18n';
import { compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';
import { pictureSize, readMedia } from '@/platform/mediaInfo';
import type { PickOptions } from '@/platform/picker';
import { firstEmptySlot, type MediaSlot, opinionSlots } from './draft';
import type { DraftStore } from './draftStore';

/** Tells the user where there is none. */
export function checkRoom(store: DraftStore): boolean {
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

async function measured(file: MediaFile): Promise<MediaFile> {
  const hasSize = file.width && file.height;
  if (file.kind === 'image') return hasSize ? file : { ...file, ...(await pictureSize(file.uri)) };
  if (hasSize && file.seconds && file.bytes && file.still) return file;
  const { width, height, seconds, bytes, still } = await readMedia(file.uri);
  return { ...file, width, height, seconds, bytes, still };
}

async function compressed(picture: MediaFile): Promise<MediaFile> {
  const uri = await compress('image', picture.uri);
  return { ...picture, uri, bytes: undefined, ...(await pictureSize(uri)) };
}

/** The file takes its place at once. What can't be found out about it afterwards is left out. */
async function add(store: DraftStore, file: MediaFile, complete: typeof measured, slot?: MediaSlot) {
  store.dispatch({ type: 'addMedia', file, slot });
  const completed = await complete(file).catch(() => file);
  if (completed !== file) store.dispatch({ type: 'completeMedia', file, completed });
}

export const addCapture = (store: DraftStore, capture: MediaFile) =>
  add(store, capture, capture.kind === 'image' ? compressed : measured);

export async function addSharedFile(store: DraftStore, file: MediaFile) {
  if (checkRoom(store)) await add(store, file, measured);
}

/** One picture or video of the phone's library, for a slot or for the first empty one. */
export async function handleOpenMediaPicker(store: DraftStore, kind: PickOptions['kind'], slot?: MediaSlot) {
  if (!slot && !checkRoom(store)) return;
  const file = await pickFromLibrary(kind);
  if (file) await add(store, file, measured, slot);
}

export async function pickAudioFile(store: DraftStore): Promise<void> {
  const file = await pickSound().catch(() => null);
  if (file) store.dispatch({ type: 'pickAudio', file });
}
