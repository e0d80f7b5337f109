import { ApiFailure, USUAL_LIMIT_MS } from './ApiFailure';

export type Request = {
  method?: string;
  headers?: Record<string, string>;
  body?: string | FormData;
  signal: AbortSignal;
  /** What has left the phone. */
  onSent?: (progress: { loaded: number; total: number }) => void;
};

export type Answer = { status: number; text: string };

export const OFFLINE = 'Network request failed';

/** What loads ends by itself there (`tools/SendOnce.kt`), and long before that where no line comes about. */
const ANDROIDS_LIMIT_MS = 25_000;
const hung = () => new ApiFailure('timeout', 'Timed out', { waitedMs: USUAL_LIMIT_MS });

/**
 * Any status is an answer; rejects with OFFLINE, also when it is called off. React Native's `fetch` would keep each
 * answer as a file in the phone's memory and read it back from there, and tells nothing of an upload's way.
 */
export function request(address: string, { method = 'GET', headers = {}, body, signal, onSent }: Request) {
  return new Promise<Answer>((resolve, reject) => {
    const wire = new XMLHttpRequest();
    const fail = () => reject(new Error(OFFLINE));
    const callOff = () => {
      wire.abort();
      fail();
    };
    if (signal.aborted) return fail();
    const beganAt = performance.now();
    wire.open(method, address);
    for (const name in headers) wire.setRequestHeader(name, headers[name]!);
    wire.withCredentials = false; // a cookie that is set for one account would go with the next one's requests
    if (onSent) wire.upload.onprogress = onSent;
    wire.onload = () => resolve({ status: wire.status, text: wire.responseText });
    wire.onerror = fail;
    wire.ontimeout = () => (performance.now() - beganAt < ANDROIDS_LIMIT_MS ? fail() : reject(hung()));
    wire.onloadend = () => signal.removeEventListener('abort', callOff);
    signal.addEventListener('abort', callOff);
    wire.send(body);
  });
}
