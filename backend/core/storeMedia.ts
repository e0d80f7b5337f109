import type { State } from '../state';
import type { Fields } from './Fields';
import type { StoredMedia } from './Media';

/**
 * Stores the file of a field with the details in the fields that start with `prefix`: `sond_picture` comes with
 * `sond_width`, `sond_thumbnail` and so on. Missing details are read from the file. A thumbnail sent as text is ignored,
 * since it is an address on the phone.
 */
export async function storeMedia(
  { media }: State,
  fields: Fields,
  fileField: string,
  prefix: string,
): Promise<StoredMedia | null> {
  const upload = fields.file(fileField);
  if (!upload) return null;
  const thumbnail = fields.file(`${prefix}thumbnail`);
  const stored = await media.store(upload, {
    width: fields.int(`${prefix}width`) || null,
    height: fields.int(`${prefix}height`) || null,
    duration: fields.number(`${prefix}duration`),
    thumbnail: thumbnail && (await media.store(thumbnail)).url,
  });
  const sentKind = fields.text(`${prefix}type`);
  // A file of an unknown format has the kind that the form contains.
  const isUnknown =
    stored.kind === 'document' && (sentKind === 'image' || sentKind === 'video' || sentKind === 'audio');
  return isUnknown ? { ...stored, kind: sentKind } : stored;
}
