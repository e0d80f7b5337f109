import { ApiFailure } from './ApiFailure';
import { request } from './request';
import { type RequestLimits, withAbortAndTimeout } from './withAbortAndTimeout';

export type OutsideOptions = RequestLimits & {
  method?: 'GET' | 'POST';
  headers?: Record<string, string>;
  body?: string | FormData;
};

/** A request to an outside service, which never gets the bearer: the text of its answer. Ends and fails as `call` does. */
export function callOutside(address: string, options: OutsideOptions = {}): Promise<string> {
  const { method, headers, body } = options;
  return withAbortAndTimeout(options, async (signal) => {
    const { status, text } = await request(address, { method, headers, body, signal });
    if (status < 200 || status > 299) throw new ApiFailure('status', `Status ${status}`, { status });
    return text;
  });
}
