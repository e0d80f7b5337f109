import { dedupeInFlight } from '@/async/dedupeInFlight';
import { copyName } from './copyName';
import { mediaFile } from './mediaFile';
import { readBlob, saveBlob } from './web/blobs';

export async function appendFile(
  form: FormData,
  field: string,
  file: { uri: string; name: string; type: string },
): Promise<void> {
  form.append(field, new Blob([await readBlob(file.uri)], { type: file.type }), file.name);
}

export async function fileSize(uri: string): Promise<number> {
  return (await readBlob(uri)).size;
}

export const copyToCache = async (uri: string, _extension: string): Promise<string> => uri;

export function deleteCopy(uri: string): void {
  URL.revokeObjectURL(uri);
}

export const listCache = (_folder: string): string[] => [];

/** The object URL of each copy, by remote address. They are valid until the page closes. */
const objectUrls = new Map<string, string>();

const addressOfCopy = (uri: string) => [...objectUrls.keys()].find((address) => objectUrls.get(address) === uri);

// A file opened in a tab has the app's origin: a script in it could read the app's storage.
const SAFE_TYPES = /^(image\/(?!svg)|audio\/|video\/|application\/pdf|text\/plain)/;

/**
 * Opens a file in a new tab. Files that the browser can't show, or that may contain scripts, are downloaded instead.
 */
export async function openFile(uri: string, knownAs?: string): Promise<void> {
  const blob = await readBlob(uri);
  if (!SAFE_TYPES.test(blob.type)) {
    const address = addressOfCopy(uri);
    const name = knownAs ?? (address && copyName(address));
    saveBlob(blob, mediaFile(uri, { name, mimeType: blob.type }).name);
    return;
  }
  const tab = URL.createObjectURL(blob);
  window.open(tab, '_blank', 'noopener');
  setTimeout(() => URL.revokeObjectURL(tab), 60_000);
}

function createObjectUrl(address: string, copy: Blob): string {
  const uri = objectUrls.get(address) ?? URL.createObjectURL(copy);
  objectUrls.set(address, uri);
  return uri;
}

const canHaveCopy = (address: string) => copyName(address) !== null;

async function findCopy(address: string): Promise<string | null> {
  const uri = objectUrls.get(address);
  if (uri) return uri;
  if (!canHaveCopy(address) || !('caches' in window)) return null;
  const copy = await (await caches.open('media')).match(address);
  return copy ? createObjectUrl(address, await copy.blob()) : null;
}

async function getOrDownloadCopy(address: string): Promise<string> {
  if (!canHaveCopy(address)) throw new Error('No copy is kept of this address.');
  const existing = await findCopy(address);
  if (existing) return existing;
  const copy = await readBlob(address);
  // The Cache API exists only on secure origins. Without it, the copy lasts until the page closes.
  if ('caches' in window) await (await caches.open('media')).put(address, new Response(copy));
  return createObjectUrl(address, copy);
}

async function deleteCopies(): Promise<void> {
  objectUrls.forEach((uri) => URL.revokeObjectURL(uri));
  objectUrls.clear();
  if ('caches' in window) await caches.delete('media').catch(() => {});
}

export const fileCache = {
  find: findCopy,
  getOrDownload: dedupeInFlight(getOrDownloadCopy),
  clear: deleteCopies,
};
