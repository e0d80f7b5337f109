import type { State } from '../state';
import type { Fields } from './Fields';
import type { StoredMedia } from './Media';

/**
 * Keeps the file of the field `file` with what the fields beside it tell, which begin with `beside`: `sond_picture` has
 * `sond_width`, `sond_thumbnail` and so on. What the phone left out is read from the file. A still that comes as text is
 * an address on the phone, of no use here.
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
  const told = fields.text(`${beside}type`);
  const unknown = stored.kind === 'document' && (told === 'image' || told === 'video' || told === 'audio');
  return unknown ? { ...stored, kind: told } : stored;
}
