import { ApiFailure } from './ApiFailure';
import { type Bounds, within } from './within';

export type OutsideOptions = Bounds & {
  method?: 'GET' | 'POST';
  headers?: Record<string, string>;
  body?: string | FormData;
};

/** A request to an outside service, which never gets the bearer: the text of its answer. Ends and fails as `call` does. */
export function callOutside(address: string, options: OutsideOptions = {}): Promise<string> {
  const { method, headers, body } = options;
  return within(options, async (signal) => {
    const response = await fetch(address, { method, headers, body, signal });
    if (!response.ok) throw new ApiFailure('status', `Status ${response.status}`, { status: response.status });
    return response.text();
  });
}
