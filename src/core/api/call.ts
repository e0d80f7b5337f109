import { doubtSession } from './access';
import { api, type Method, type RequestHeaders } from './api';
import { judge, type Succeeded } from './judge';
import { type Bounds, within } from './within';

export type CallOptions = Bounds & {
  /** = GET */
  method?: Method;
  body?: unknown;
  headers?: RequestHeaders;
  /** The answer has no `success`. Nothing then vouches for it, so check what you take of it. */
  bare?: boolean;
  /** The caller knows what a 401 means. Else it is asked whether the session has ended. */
  judges401?: boolean;
};

/**
 * One call of the back end: resolves with the answer of a success, and rejects with an ApiFailure in every other case.
 *
 *     const { opinion } = await call<OpinionAnswer>('api/soutiens/v2/store', { method: 'POST', body: { … } });
 *
 * It ends with the session that it began in, so nothing after the `await` runs for the next account.
 */
export function call<Answer>(path: string, options: CallOptions = {}): Promise<Succeeded<Answer>> {
  const { method = 'GET', body, headers, open, bare, judges401 = open || !!headers?.Authorization } = options;
  return within(options, async (signal) => {
    const answer = await api(path, method, body, open ? { Authorization: undefined, ...headers } : headers, signal);
    if (answer.status === 401 && !judges401) await doubtSession();
    return judge<Answer>(answer.status, answer.text, bare);
  });
}
