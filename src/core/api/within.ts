import { session } from '../session/session';
import { ApiFailure, USUAL_LIMIT_MS } from './ApiFailure';
import { limit } from './limit';
import { LATE, OFFLINE, UNSENT } from './request';
import { noteAnswer, noteSilence } from './silence';

export type Bounds = {
  signal?: AbortSignal;
  /** = 30 s. Without a limit a phone may wait for ever. */
  timeoutMs?: number;
  /** Not bound to a session, and without its bearer: for the calls that begin one. */
  open?: boolean;
};

/**
 * What holds for every request: it ends with its time, its signal and its session, doesn't begin once one of them is
 * over, and fails with an ApiFailure. `restart` gives it its whole time again.
 */
export async function within<Result>(
  { signal, timeoutMs = USUAL_LIMIT_MS, open = false }: Bounds,
  send: (signal: AbortSignal, restart: () => void) => Promise<Result>,
  offlineText = OFFLINE,
): Promise<Result> {
  if (signal?.aborted) throw new ApiFailure('aborted', 'Aborted');
  if (!open && !session.state().access_token) throw new ApiFailure('aborted', 'Nobody is signed in');

  const time = new AbortController();
  const limits = limit([signal, time.signal, open ? undefined : session.signal()]);
  let timer: ReturnType<typeof setTimeout> | undefined;
  const restart = () => {
    clearTimeout(timer);
    timer = setTimeout(() => time.abort(), timeoutMs);
  };
  restart();
  try {
    const result = await send(limits.signal, restart);
    if (limits.signal.aborted) throw new Error('Too late');
    noteAnswer();
    return result;
  } catch (error) {
    if (limits.signal.aborted && !time.signal.aborted) throw new ApiFailure('aborted', 'Aborted');
    const isLate = time.signal.aborted || error === LATE;
    if (error instanceof ApiFailure && !isLate) throw error;
    noteSilence();
    if (isLate) throw new ApiFailure('timeout', 'Timed out', { waitedMs: timeoutMs });
    throw new ApiFailure('offline', offlineText, { isUnsent: error === UNSENT });
  } finally {
    clearTimeout(timer);
    limits.release();
  }
}
