import { session } from '../session/session';
import { ApiFailure, DEFAULT_TIMEOUT_MS } from './ApiFailure';
import { anySignal } from './anySignal';
import { LATE, OFFLINE, UNSENT } from './request';
import { noteConnectionBack, noteConnectionLost } from './connection';

export type RequestLimits = {
  signal?: AbortSignal;
  /** = 30 s. Without a limit a phone may wait for ever. */
  timeoutMs?: number;
  /** Not bound to a session, and without its bearer: for the calls that begin one. */
  anonymous?: boolean;
};

/**
 * What holds for every request: it ends with its time, its signal and its session, doesn't begin once one of them is
 * over, and fails with an ApiFailure. `restart` gives it its whole time again.
 */
export async function withAbortAndTimeout<Result>(
  { signal, timeoutMs = DEFAULT_TIMEOUT_MS, anonymous = false }: RequestLimits,
  send: (signal: AbortSignal, restart: () => void) => Promise<Result>,
  offlineText = OFFLINE,
): Promise<Result> {
  if (signal?.aborted) throw new ApiFailure('aborted', 'Aborted');
  if (!anonymous && !session.state().access_token) throw new ApiFailure('aborted', 'Nobody is signed in');

  const time = new AbortController();
  const limits = anySignal([signal, time.signal, anonymous ? undefined : session.signal()]);
  let timer: ReturnType<typeof setTimeout> | undefined;
  const restart = () => {
    clearTimeout(timer);
    timer = setTimeout(() => time.abort(), timeoutMs);
  };
  restart();
  try {
    const result = await send(limits.signal, restart);
    if (limits.signal.aborted) throw new Error('Too late');
    noteConnectionBack();
    return result;
  } catch (error) {
    if (limits.signal.aborted && !time.signal.aborted) throw new ApiFailure('aborted', 'Aborted');
    const isLate = time.signal.aborted || error === LATE;
    if (error instanceof ApiFailure && !isLate) throw error;
    noteConnectionLost();
    if (isLate) throw new ApiFailure('timeout', 'Timed out', { waitedMs: timeoutMs });
    throw new ApiFailure('offline', offlineText, { isUnsent: error === UNSENT });
  } finally {
    clearTimeout(timer);
    limits.release();
  }
}
