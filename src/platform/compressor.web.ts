import type { Compression } from './compressor';
import { sideLimit } from './sideLimit';
import { readBlob } from './web/blobs';
import { drawPicture } from './web/drawPicture';

export type { Compression };

async function smallerPicture(uri: string): Promise<string> {
  const original = await readBlob(uri);
  const picture = await createImageBitmap(original);
  const scale = Math.min(1, sideLimit(picture) / Math.max(picture.width, picture.height));
  const smaller = await drawPicture(picture, {
    width: Math.round(picture.width * scale),
    height: Math.round(picture.height * scale),
    quality: 0.8,
    type: original.type === 'image/png' ? 'image/png' : 'image/jpeg',
  });
  picture.close();
  return smaller.size < original.size ? URL.createObjectURL(smaller) : uri;
}

/** Compresses pictures with a canvas. Videos are not compressed. */
export async function compress(kind: 'image' | 'video', uri: string, { signal }: Compression = {}): Promise<string> {
  signal?.throwIfAborted();
  const smaller = kind === 'image' ? await smallerPicture(uri).catch(() => uri) : uri;
  signal?.throwIfAborted();
  return smaller;
}
