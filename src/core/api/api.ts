import { settings } from '@/platform/settings';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { type Answer, request } from './request';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
/** A header set to undefined is not sent. */
export type RequestHeaders = Record<string, string | undefined>;

/** The base is read at each request: the remote settings may change it at any time. */
export const addressOf = (path: string) => `${storage.fallbackBaseApi.get() || settings.API_URL}/${path}`;

export const bearer = () => `Bearer ${session.state().access_token}`;

/**
 * One request as it is: any status is an answer. Features use `call`, which judges the answer too.
 *
 * The request carries the bearer of the session of this moment and ends with that session, unless the caller names an
 * `Authorization` or a signal of its own.
 */
export function api(
  path: string,
  method: Method,
  body: unknown = null,
  headers: RequestHeaders = {},
  signal: AbortSignal = session.signal(),
): Promise<Answer> {
  const sent: RequestHeaders = {
    'content-type': 'application/json',
    accept: 'application/json',
    authorization: bearer(),
  };
  for (const name in headers) sent[name.toLowerCase()] = headers[name];

  return request(addressOf(path), {
    method,
    headers: Object.fromEntries(Object.entries(sent).filter((header): header is [string, string] => !!header[1])),
    // Without a body the back end gets the JSON text "null".
    body: method === 'GET' ? undefined : JSON.stringify(body),
    signal,
  });
}
