import { inLanguage } from '@/i18n/i18n';
import { type Compression, compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import { fileSize } from '@/platform/files';
import { isRemote } from '@/platform/isRemote';
import type { MediaFile } from '@/platform/mediaFile';

/** An iPhone holds all that it sends in memory, more than once, and ends an app that takes too much. */
const MOST_MB = 100;

export const isTooLarge = ({ bytes = 0 }: Pick<MediaFile, 'bytes'>) => bytes > MOST_MB * 1024 * 1024;

export const tooLargeText = () =>
  inLanguage(`Un fichier envoyé fait ${MOST_MB} Mo au plus.`, `A file can be sent up to ${MOST_MB} MB.`);

export const showTooLarge = () => showAlert(inLanguage('Fichier trop lourd', 'File too large'), tooLargeText());

/** The user has been told. */
export class TooLarge extends Error {
  /** `mayShrink`: the phone has made no smaller copy, as when it is full or busy. A further try may. */
  constructor(readonly mayShrink: boolean) {
    super('The file is too large to be sent.');
  }
}

export const isGif = (file: MediaFile) => file.mimeType === 'image/gif';

/**
 * The file with the address of a smaller copy. Sounds, documents and what lies on a server stay as they are, and so does a
 * GIF: its copy would stand still. Rejects, and tells the user, when it is too large all the same.
 */
export async function compressMedia(file: MediaFile, options?: Compression): Promise<MediaFile> {
  if (isRemote(file.uri)) return file;
  const canShrink = !isGif(file) && (file.kind === 'image' || file.kind === 'video');
  const uri = canShrink ? await compress(file.kind as 'image' | 'video', file.uri, options) : file.uri;
  if (isTooLarge({ bytes: await fileSize(uri).catch(() => undefined) })) {
    showTooLarge();
    throw new TooLarge(canShrink && uri === file.uri);
  }
  return { ...file, uri };
}
