import { appendFile } from '@/platform/files';
import type { MediaFile } from '@/platform/mediaFile';
import { toFileUri } from '@/platform/toFileUri';

export type FilePart = { uri: string; name: string; type: string };

/** A form field. Fields without a value are not sent. */
export type FormPart = [name: string, value: string | number | FilePart | null | undefined];

/** A file as the back end expects it. A picture has the type "image/*", and by default the name "image". */
export function filePart({ kind, uri }: Pick<MediaFile, 'kind' | 'uri'>, name: string = kind): FilePart {
  return { uri: toFileUri(uri), name, type: `${kind}/*` };
}

/** The preview image of a video, if it has one. */
export const thumbnailPart = ({ thumbnail }: MediaFile, name: string): FilePart | undefined =>
  thumbnail ? filePart({ kind: 'image', uri: thumbnail }, name) : undefined;

/** Builds the form for `upload`. It keeps the order of the fields. */
export async function formOf(fields: FormPart[]): Promise<FormData> {
  const form = new FormData();
  for (const [name, value] of fields) {
    if (value === undefined || value === null) continue;
    if (typeof value === 'object') await appendFile(form, name, value);
    else form.append(name, String(value));
  }
  return form;
}
