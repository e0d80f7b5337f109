import type { State } from '../state';
import type { Fields } from './Fields';
import type { StoredMedia } from './Media';

/**
 * Stores the file of the field `file` with the details in the fields that start with `beside`: `sond_picture` comes
 * with `sond_width`, `sond_thumbnail` and so on. Missing details are read from the file. A thumbnail sent as text is
 * ignored, since it is an address on the phone.
 */
export async function storeMedia(
  { media }: State,
  fields: Fields,
  file: string,
  beside: string,
): Promise<StoredMedia | null> {
  const upload = fields.file(file);
  if (!upload) return null;
  const still = fields.file(`${beside}thumbnail`);
  const stored = await media.store(upload, {
    width: fields.int(`${beside}width`) || null,
    height: fields.int(`${beside}height`) || null,
    duration: fields.number(`${beside}duration`),
    thumbnail: still && (await media.store(still)).url,
  });
  const sentKind = fields.text(`${beside}type`);
  const isVague = stored.kind === 'document' && (sentKind === 'image' || sentKind === 'video' || sentKind === 'audio');
  return isVague ? { ...stored, kind: sentKind } : stored;
}
