import { type Compression, compress } from '@/platform/compressor';
import { isRemote } from '@/platform/isRemote';
import type { MediaFile } from '@/platform/mediaFile';

export const isGif = (file: MediaFile) => file.mimeType === 'image/gif';

/**
 * The file with the address of a smaller copy. Sounds, documents and what lies on a server stay as they are, and so does a
 * GIF: its copy would stand still.
 */
export async function compressMedia(file: MediaFile, options?: Compression): Promise<MediaFile> {
  if (isRemote(file.uri) || isGif(file) || (file.kind !== 'image' && file.kind !== 'video')) return file;
  return { ...file, uri: await compress(file.kind, file.uri, options) };
}
