import { session } from '../session/session';
import { abortedFailure, isPermanent } from './ApiFailure';
import { anySignal } from './anySignal';

export type RetryOptions = {
  /** The wait before each further try. */
  delaysMs?: readonly number[];
  signal?: AbortSignal;
  /** Failures that no further try can mend. */
  unless?: (failure: unknown) => boolean;
};

/** Tries until it works; rejects with the last failure. It ends with the session that it began in. */
export async function retry<Result>(attempt: () => Promise<Result>, options: RetryOptions = {}): Promise<Result> {
  const { delaysMs = [1000, 2000, 4000], unless = isPermanent } = options;
  const limits = anySignal([options.signal, session.signal()]);
  try {
    for (let tries = 0; ; tries++) {
      try {
        return await attempt();
      } catch (failure) {
        const delayMs = delaysMs[tries];
        if (delayMs === undefined || limits.signal.aborted || unless(failure)) throw failure;
        await pause(delayMs, limits.signal);
      }
    }
  } finally {
    limits.release();
  }
}

/** Rejects as soon as it is called off. */
export function pause(delayMs: number, signal: AbortSignal) {
  return new Promise<void>((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      reject(abortedFailure());
    };
    const timer = setTimeout(() => {
      signal.removeEventListener('abort', end);
      resolve();
    }, delayMs);
    if (signal.aborted) end();
    else signal.addEventListener('abort', end);
  });
}
