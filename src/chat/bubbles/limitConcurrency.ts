import { fileCache } from '@/platform/files';

/** Runs so many works at once, in the order of their coming. One that is called off before its turn never begins. */
export function limitConcurrency(atOnce: number) {
  const waiting: (() => void)[] = [];
  let free = atOnce;
  return async <Result>(work: () => Promise<Result>, signal: AbortSignal): Promise<Result> => {
    if (free > 0) free--;
    else await new Promise<void>((begin) => waiting.push(begin));
    try {
      if (signal.aborted) throw new Error('Called off before its turn.');
      return await work();
    } finally {
      const next = waiting.shift();
      if (next) next();
      else free++;
    }
  };
}

const downloads = limitConcurrency(3);

/** The phone's copy of a file that nobody has pressed yet. Paging far back fetches only what stays long enough. */
export const downloadQueued = async (address: string, signal: AbortSignal) =>
  (await fileCache.find(address)) ?? downloads(() => fileCache.keep(address), signal);
