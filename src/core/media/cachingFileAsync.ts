import { logBug } from '@/async/logBug';
import { fileCache } from '@/platform/files';
import { isRemote } from '@/platform/isRemote';

/** Copies a remote file to the phone in the background, for later use. Never rejects. */
export async function cachingFileAsync(address: string | null | undefined): Promise<void> {
  if (address) await fileCache.getOrDownload(address).catch(logBug);
}

/** Waits for the local copy of a remote file. Returns the remote address if no copy can be made. */
export const copyOf = (address: string): Promise<string> =>
  isRemote(address) ? fileCache.getOrDownload(address).catch(() => address) : Promise.resolve(address);

/**
 * Returns the local copy of a remote file if there is one. Otherwise it returns the remote address, and downloads a
 * copy in the background for the next time.
 */
export async function sourceOf(address: string): Promise<string> {
  if (!isRemote(address)) return address;
  const copy = await fileCache.find(address).catch(() => null);
  if (!copy) void cachingFileAsync(address);
  return copy ?? address;
}
