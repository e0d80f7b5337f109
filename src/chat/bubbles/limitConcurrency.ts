import { fileCache } from '@/platform/files';

/** Runs at most `limit` jobs at once, first come, first served. A job that is aborted while it waits never starts. */
export function limitConcurrency(limit: number) {
  const waiting: (() => void)[] = [];
  let freeSlots = limit;
  return async <Result>(work: () => Promise<Result>, signal: AbortSignal): Promise<Result> => {
    if (freeSlots > 0) freeSlots--;
    else await new Promise<void>((begin) => waiting.push(begin));
    try {
      if (signal.aborted) throw new Error('Aborted before its turn.');
      return await work();
    } finally {
      const next = waiting.shift();
      if (next) next();
      else freeSlots++;
    }
  };
}

const queueDownload = limitConcurrency(3);

/** Downloads a file in the background, unless its row is scrolled out of view before its turn. */
export const downloadQueued = async (address: string, signal: AbortSignal) =>
  (await fileCache.find(address)) ?? queueDownload(() => fileCache.getOrDownload(address), signal);
