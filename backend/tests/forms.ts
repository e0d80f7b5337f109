import { readFileSync } from 'node:fs';

const MEDIA = new URL('../media/', import.meta.url);

/** A seed file as a phone sends it. Its type may be as vague as `image/*`. */
export function file(path: string, type = 'image/*', name = 'IMG_0001'): File {
  return new File([readFileSync(new URL(path, MEDIA))], name, { type });
}

export function form(fields: Record<string, string | File>): FormData {
  const data = new FormData();
  for (const [name, value] of Object.entries(fields)) data.append(name, value);
  return data;
}
