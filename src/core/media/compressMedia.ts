import { inLanguage } from '@/i18n/i18n';
import { type Compression, compress } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import { fileSize } from '@/platform/files';
import { isRemote } from '@/platform/isRemote';
import type { MediaFile } from '@/platform/mediaFile';

/** iOS keeps several copies of an upload in memory, and kills apps that use too much of it. */
const MAX_MB = 100;

export const isTooLarge = ({ bytes = 0 }: Pick<MediaFile, 'bytes'>) => bytes > MAX_MB * 1024 * 1024;

export const tooLargeText = () =>
  inLanguage(`Un fichier envoyé fait ${MAX_MB} Mo au plus.`, `A file can be sent up to ${MAX_MB} MB.`);

export const showTooLarge = () => showAlert(inLanguage('Fichier trop lourd', 'File too large'), tooLargeText());

/** Thrown by `compressMedia` after it has shown an alert. */
export class TooLarge extends Error {
  /** `mayShrink`: the file was not compressed, for example because the phone was full or busy. A retry may succeed. */
  constructor(readonly mayShrink: boolean) {
    super('The file is too large to be sent.');
  }
}

export const isGif = (file: MediaFile) => file.mimeType === 'image/gif';

/**
 * Compresses a picture or video. Sounds, documents, remote files and GIFs stay as they are: a compressed GIF would lose
 * its animation. If the result is still too large, it shows an alert and rejects.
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
