import { appendFile } from '@/platform/files';
import type { MediaFile } from '@/platform/mediaFile';
import { toFileUri } from '@/platform/toFileUri';

export type FilePart = { uri: string; name: string; type: string };

/** A field of a form. One without a value is not sent. */
export type FormPart = [name: string, value: string | number | FilePart | null | undefined];

/** A file as the back end takes it: of the type "image/*", and named "image" unless it is given a name. */
export function filePart({ kind, uri }: Pick<MediaFile, 'kind' | 'uri'>, name: string = kind): FilePart {
  return { uri: toFileUri(uri), name, type: `${kind}/*` };
}

/** The still of a video, where it has one. */
export const stillPart = ({ still }: MediaFile, name: string): FilePart | undefined =>
  still ? filePart({ kind: 'image', uri: still }, name) : undefined;

/** For `upload`: the fields in their order. */
export async function formOf(fields: FormPart[]): Promise<FormData> {
  const form = new FormData();
  for (const [name, value] of fields) {
    if (value === undefined || value === null) continue;
    if (typeof value === 'object') await appendFile(form, name, value);
    else form.append(name, String(value));
  }
  return form;
}
