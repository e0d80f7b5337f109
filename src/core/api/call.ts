import { checkSession } from './sessionCheck';
import { api, type Method, type RequestHeaders } from './api';
import { parseAnswer, type Succeeded } from './parseAnswer';
import { type RequestLimits, withAbortAndTimeout } from './withAbortAndTimeout';

export type CallOptions = RequestLimits & {
  /** = GET */
  method?: Method;
  body?: unknown;
  headers?: RequestHeaders;
  /** The answer has no `success`. Nothing then vouches for it, so check what you take of it. */
  withoutSuccessFlag?: boolean;
  /** The caller knows what a 401 means. Else it is asked whether the session has ended. */
  handles401?: boolean;
};

/**
 * One call of the back end: resolves with the answer of a success, and rejects with an ApiFailure in every other case.
 *
 *     const { opinion } = await call<OpinionAnswer>('api/soutiens/v2/store', { method: 'POST', body: { … } });
 *
 * It ends with the session that it began in, so nothing after the `await` runs for the next account.
 */
export function call<Answer>(path: string, options: CallOptions = {}): Promise<Succeeded<Answer>> {
  const {
    method = 'GET',
    body,
    headers,
    anonymous,
    withoutSuccessFlag,
    handles401 = anonymous || !!headers?.Authorization,
  } = options;
  return withAbortAndTimeout(options, async (signal) => {
    const answer = await api(
      path,
      method,
      body,
      anonymous ? { Authorization: undefined, ...headers } : headers,
      signal,
    );
    if (answer.status === 401 && !handles401) await checkSession();
    return parseAnswer<Answer>(answer.status, answer.text, withoutSuccessFlag);
  });
}
