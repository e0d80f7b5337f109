import { fileCache } from '@/platform/files';

/** Keeps a copy of a remote file for the next one who wants it. Nobody waits for that, so it never rejects. */
export async function cachingFileAsync(address: string | null | undefined): Promise<void> {
  if (address) await fileCache.keep(address).catch(() => {});
}
