import { settings } from '@/platform/settings';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { type Answer, request } from './request';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
/** A header set to undefined is not sent. */
export type RequestHeaders = Record<string, string | undefined>;

/** Reads the base URL at each request, since the remote settings may change it at any time. */
export const addressOf = (path: string) => `${storage.apiUrlOverride.get() || settings.API_URL}/${path}`;

export const bearer = () => `Bearer ${session.state().access_token}`;

/**
 * Sends one request and resolves with any status. Features use `call`, which also checks the answer.
 *
 * Unless the caller passes an `Authorization` header or a signal, the request uses the token of the current session,
 * and the end of that session aborts it.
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
    // The back end expects the JSON text "null" if there is no body.
    body: method === 'GET' ? undefined : JSON.stringify(body),
    signal,
  });
}
