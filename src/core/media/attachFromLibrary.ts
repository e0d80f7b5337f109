import { inLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { pickMedia, type PickOptions } from '@/platform/picker';
import { attachFile, type PendingFile } from './pendingFiles';

const LONGEST_VIDEO_SECONDS = 60;

const videoRefusedText = () =>
  inLanguage(
    `Ce fichier n’a pas pu être ajouté. Une vidéo dure au plus ${LONGEST_VIDEO_SECONDS} secondes.`,
    `This file could not be added. A video lasts ${LONGEST_VIDEO_SECONDS} seconds at most.`,
  );

/** One picture or one short video. The phone's library also offers videos that are too long: those are refused. */
export const attachFromLibrary = (
  form: PendingFile['form'],
  kind: PickOptions['kind'],
  onFile: (file: MediaFile) => unknown,
): Promise<void> =>
  attachFile(
    { form, kind: 'media', failureText: kind === 'image' ? undefined : videoRefusedText() },
    (onChosen) => pickMedia({ kind, maxSeconds: LONGEST_VIDEO_SECONDS }, onChosen),
    onFile,
  );
