import { session } from '../session/session';
import { api, OFFLINE, type Method, type RequestHeaders } from './api';
import { ApiFailure } from './ApiFailure';
import { judge, type Succeeded } from './judge';
import { limit } from './limit';

export { ApiFailure };

export type CallOptions = {
  /** = GET */
  method?: Method;
  body?: unknown;
  headers?: RequestHeaders;
  signal?: AbortSignal;
  timeoutMs?: number;
  /** Not bound to a session, and without its bearer: for the calls that begin one. */
  open?: boolean;
};

/**
 * One call of the back end: resolves with the answer of a success, and rejects with an ApiFailure in every other case.
 *
 *     const { opinion } = await call<OpinionAnswer>('api/soutiens/v2/store', { method: 'POST', body: { … } });
 *
 * It ends with the session that it began in, so nothing after the `await` runs for the next account.
 */
export async function call<Answer>(path: string, options: CallOptions = {}): Promise<Succeeded<Answer>> {
  const { method = 'GET', body, headers, open = false, timeoutMs } = options;
  const limits = limit([options.signal, open ? undefined : session.signal()], timeoutMs);
  try {
    const response = await api(
      path,
      method,
      body,
      open ? { Authorization: undefined, ...headers } : headers,
      limits.signal,
    );
    const text = await response.text();
    if (limits.signal.aborted) throw new Error('Aborted');
    return judge<Answer>(response.status, text);
  } catch (error) {
    if (error instanceof ApiFailure) throw error;
    if (limits.isTimedOut()) throw new ApiFailure('timeout', 'Timed out');
    if (limits.signal.aborted) throw new ApiFailure('aborted', 'Aborted');
    throw new ApiFailure('offline', OFFLINE);
  } finally {
    limits.release();
  }
}
