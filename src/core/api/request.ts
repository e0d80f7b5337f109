import { REQUEST_LIMIT_MS } from '@/platform/requestLimit';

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

/** Android ends a load that has no answer by then (`tools/SendOnce.kt`), and sooner one that no line is found for. */
const ANDROIDS_LIMIT_MS = 25_000;
export const LATE = new Error('No answer in time');

/** No line was found for what was to be posted. Only Android tells it, in these words (`tools/SendOnce.kt`). */
export const UNSENT = new Error('Nothing has left');

/**
 * Any status is an answer; rejects with OFFLINE, also when it is called off, with UNSENT or with LATE. React Native's
 * `fetch` would keep each answer as a file in the phone's memory and read it back from there, and tells nothing of an
 * upload's way.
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
    wire.timeout = REQUEST_LIMIT_MS;
    for (const name in headers) wire.setRequestHeader(name, headers[name]!);
    wire.withCredentials = false; // a cookie that is set for one account would go with the next one's requests
    if (onSent) wire.upload.onprogress = onSent;
    wire.onload = () => resolve({ status: wire.status, text: wire.responseText });
    wire.onerror = () => (wire.responseText === UNSENT.message ? reject(UNSENT) : fail());
    wire.ontimeout = () => (performance.now() - beganAt < ANDROIDS_LIMIT_MS ? fail() : reject(LATE));
    wire.onloadend = () => signal.removeEventListener('abort', callOff);
    signal.addEventListener('abort', callOff);
    wire.send(body);
  });
}
