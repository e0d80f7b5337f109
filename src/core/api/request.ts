import { REQUEST_TIMEOUT_MS } from '@/platform/requestTimeout';

export type Request = {
  method?: string;
  headers?: Record<string, string>;
  body?: string | FormData;
  signal: AbortSignal;
  /** The upload progress in bytes. */
  onSent?: (progress: { loaded: number; total: number }) => void;
};

export type Answer = { status: number; text: string };

export const OFFLINE_TEXT = 'Network request failed';

/** Android aborts a GET without an answer after this time, and sooner if it can't connect (`tools/SendOnce.kt`). */
const ANDROID_ANSWER_TIMEOUT_MS = 25_000;
export const TIMED_OUT = new Error('No answer in time');

/**
 * There was no connection, so nothing of a POST was sent. Only Android reports this, with this text
 * (`tools/SendOnce.kt`).
 */
export const UNSENT = new Error('Nothing was sent');

/**
 * Sends a request and resolves with any status. Rejects with TIMED_OUT, with UNSENT, or with the message OFFLINE_TEXT
 * for all other errors and after an abort. React Native's `fetch` isn't used: it stores each answer as a blob first,
 * and has no upload progress.
 */
export function request(address: string, { method = 'GET', headers = {}, body, signal, onSent }: Request) {
  return new Promise<Answer>((resolve, reject) => {
    const xhr = new XMLHttpRequest();
    const fail = () => reject(new Error(OFFLINE_TEXT));
    const abort = () => {
      xhr.abort();
      fail();
    };
    if (signal.aborted) return fail();
    const startedAt = performance.now();
    xhr.open(method, address);
    xhr.timeout = REQUEST_TIMEOUT_MS;
    for (const name in headers) xhr.setRequestHeader(name, headers[name]!);
    xhr.withCredentials = false; // else the cookies of one account would be sent with the requests of the next
    if (onSent) xhr.upload.onprogress = onSent;
    xhr.onload = () => resolve({ status: xhr.status, text: xhr.responseText });
    xhr.onerror = () => (xhr.responseText === UNSENT.message ? reject(UNSENT) : fail());
    xhr.ontimeout = () => {
      const hasConnected = performance.now() - startedAt >= ANDROID_ANSWER_TIMEOUT_MS;
      return hasConnected ? reject(TIMED_OUT) : fail();
    };
    xhr.onloadend = () => signal.removeEventListener('abort', abort);
    signal.addEventListener('abort', abort);
    xhr.send(body);
  });
}
