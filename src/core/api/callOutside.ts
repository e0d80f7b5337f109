import { ApiFailure } from './ApiFailure';
import { request } from './request';
import { type RequestLimits, withAbortAndTimeout } from './withAbortAndTimeout';

export type OutsideOptions = RequestLimits & {
  method?: 'GET' | 'POST';
  headers?: Record<string, string>;
  body?: string | FormData;
};

/** Requests an outside service, without our token. Resolves with the answer's text, and fails like `call`. */
export function callOutside(address: string, options: OutsideOptions = {}): Promise<string> {
  const { method, headers, body } = options;
  return withAbortAndTimeout({ ...options, isExternal: true }, async (signal) => {
    const { status, text } = await request(address, { method, headers, body, signal });
    if (status < 200 || status > 299) throw new ApiFailure('status', `Status ${status}`, { status });
    return text;
  });
}
