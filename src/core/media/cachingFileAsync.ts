import { fileCache } from '@/platform/files';
import { isRemote } from '@/platform/isRemote';

/** Keeps a copy of a remote file for the next one who wants it. Nobody waits for that, so it never rejects. */
export async function cachingFileAsync(address: string | null | undefined): Promise<void> {
  if (address) await fileCache.keep(address).catch(() => {});
}

/** The phone's copy of a remote file as soon as there is one, or the address where none can be made. */
export const copyOf = (address: string): Promise<string> =>
  isRemote(address) ? fileCache.keep(address).catch(() => address) : Promise.resolve(address);

/**
 * For what can't wait: a remote file is read from the phone's copy. Without one it is read from afar, and copied for the
 * next time.
 */
export async function sourceOf(address: string): Promise<string> {
  if (!isRemote(address)) return address;
  const copy = await fileCache.find(address).catch(() => null);
  if (!copy) void cachingFileAsync(address);
  return copy ?? address;
}
