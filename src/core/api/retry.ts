import { session } from '../session/session';
import { anySignal } from './anySignal';
import { abortedFailure, isPermanent } from './ApiFailure';

export type RetryOptions = {
  /** The pause before each retry. */
  delaysMs?: readonly number[];
  signal?: AbortSignal;
  /** By default, a permanent failure isn't retried. */
  retryIf?: (failure: unknown) => boolean;
};

/** Repeats `attempt` until it succeeds, and rejects with the last failure. The end of the session aborts it. */
export async function retry<Result>(attempt: () => Promise<Result>, options: RetryOptions = {}): Promise<Result> {
  const { delaysMs = [1000, 2000, 4000], retryIf = (failure: unknown) => !isPermanent(failure) } = options;
  const { signal, release } = anySignal([options.signal, session.signal()]);
  try {
    if (signal.aborted) throw abortedFailure();
    for (let retries = 0; ; retries++) {
      try {
        return await attempt();
      } catch (failure) {
        const delayMs = delaysMs[retries];
        if (delayMs === undefined || signal.aborted || !retryIf(failure)) throw failure;
        await pause(delayMs, signal);
      }
    }
  } finally {
    release();
  }
}

/** Rejects as soon as the signal is aborted. */
export function pause(delayMs: number, signal: AbortSignal) {
  return new Promise<void>((resolve, reject) => {
    const abort = () => {
      clearTimeout(timer);
      reject(abortedFailure());
    };
    const timer = setTimeout(() => {
      signal.removeEventListener('abort', abort);
      resolve();
    }, delayMs);
    if (signal.aborted) abort();
    else signal.addEventListener('abort', abort);
  });
}
