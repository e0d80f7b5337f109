import { settings } from '@/platform/settings';
import { session } from '../session/session';
import { storage } from '../storage/storage';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
/** A header set to undefined is not sent. */
export type RequestHeaders = Record<string, string | undefined>;

export const OFFLINE = 'Network request failed';

/** The base is read at each request: the remote settings may change it at any time. */
export const addressOf = (path: string) => `${storage.fallbackBaseApi.get() || settings.API_URL}/${path}`;

export const bearer = () => `Bearer ${session.state().access_token}`;

/**
 * One request as it is: any status is an answer, the body is unread. Rejects with the abort, or with OFFLINE.
 * Features use `call`, which judges the answer too.
 *
 * The request carries the bearer of the session of this moment and ends with that session, unless the caller names an
 * `Authorization` or a signal of its own.
 */
export async function api(
  path: string,
  method: Method,
  body: unknown = null,
  headers: RequestHeaders = {},
  signal: AbortSignal = session.signal(),
): Promise<Response> {
  const sent: RequestHeaders = {
    'content-type': 'application/json',
    accept: 'application/json',
    authorization: bearer(),
  };
  for (const name in headers) sent[name.toLowerCase()] = headers[name];

  const request = {
    method,
    headers: Object.fromEntries(Object.entries(sent).filter((header): header is [string, string] => !!header[1])),
    // Without a body the back end gets the JSON text "null".
    body: method === 'GET' ? undefined : JSON.stringify(body),
    signal,
  };
  try {
    return await fetch(addressOf(path), request);
  } catch (error) {
    // Each browser words it in its own way.
    throw signal.aborted ? error : new Error(OFFLINE, { cause: error });
  }
}
