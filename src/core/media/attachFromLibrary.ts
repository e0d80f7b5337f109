import { inLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { pickMedia, type PickOptions } from '@/platform/picker';
import { attachFile, type FormId } from './pendingFiles';

const MAX_VIDEO_SECONDS = 60;

const videoRefusedText = () =>
  inLanguage(
    `Ce fichier n’a pas pu être ajouté. Une vidéo dure au plus ${MAX_VIDEO_SECONDS} secondes.`,
    `This file could not be added. A video lasts ${MAX_VIDEO_SECONDS} seconds at most.`,
  );

/** Attaches a picture or a short video. The phone's library also offers longer videos: those are refused. */
export const attachFromLibrary = (
  form: FormId,
  kind: PickOptions['kind'],
  onFile: (file: MediaFile) => unknown,
): Promise<void> =>
  attachFile(
    { form, kind: 'media', failureText: kind === 'image' ? undefined : videoRefusedText() },
    (onChosen) => pickMedia({ kind, maxSeconds: MAX_VIDEO_SECONDS }, onChosen),
    onFile,
  );
