import { createDomElement } from './createDomElement';

/** Reads an object URL, a data URL or a remote file. */
export async function readBlob(uri: string): Promise<Blob> {
  const response = await fetch(uri);
  if (!response.ok) throw new Error(`The file could not be read: status ${response.status}.`);
  return response.blob();
}

/** Downloads a blob with the browser. */
export function saveBlob(blob: Blob, name: string): void {
  const href = URL.createObjectURL(blob);
  createDomElement('a', { href, download: name }).click();
  // The browser reads the address after this call has ended.
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
}
