import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { MediaFile } from '@/platform/mediaFile';
import { pickMedia, type PickOptions } from '@/platform/picker';

const LONGEST_VIDEO_SECONDS = 60;

/** One picture or one short video. The phone's library also offers videos that are too long: those are refused. */
export const pickFromLibrary = (kind: PickOptions['kind']): Promise<MediaFile | null> =>
  pickMedia({ kind, maxSeconds: LONGEST_VIDEO_SECONDS }).catch(() => {
    if (kind !== 'image') showVideoRefused();
    return null;
  });

function showVideoRefused() {
  showAlert(
    text('opinion:sorry'),
    inLanguage(
      `Ce fichier n’a pas pu être ajouté. Une vidéo dure au plus ${LONGEST_VIDEO_SECONDS} secondes.`,
      `This file could not be added. A video lasts ${LONGEST_VIDEO_SECONDS} seconds at most.`,
    ),
  );
}
