import { addressOf, bearer } from './api';
import { judge, type Succeeded } from './judge';
import { within } from './within';

export type UploadOptions = {
  /** Whole percent of what has left the phone; the answer comes after 100. */
  onProgress?: (percent: number) => void;
  signal?: AbortSignal;
  /** For all of it. Without one it may take any time, as long as it moves. */
  timeoutMs?: number;
  /** Nothing on the phone would send it again: the end of the session takes it away. */
  isUnstored?: boolean;
};

const running = new Set<UploadOptions>();

/** Whether something is on its way that would be lost with the session. */
export const hasUnstoredUpload = () => [...running].some(({ isUnstored }) => isUnstored);

/** Longer than a call's time: the back end may work on a video before it answers. */
const STANDSTILL_MS = 120_000;

/**
 * Posts a form, whose files went in by `appendFile` of `platform/files`. Answers, fails and ends with the session as
 * `call` does. An update is posted to a path that ends in `?_method=PUT`.
 */
export function upload<Answer>(path: string, form: FormData, options: UploadOptions = {}): Promise<Succeeded<Answer>> {
  const { onProgress, timeoutMs } = options;
  const send = (signal: AbortSignal, restart: () => void) =>
    new Promise<{ status: number; text: string }>((resolve, reject) => {
      const request = new XMLHttpRequest(); // `fetch` tells nothing of the way
      request.open('POST', addressOf(path));
      // No content type: the phone or the browser writes it, since it holds the boundary.
      request.setRequestHeader('Accept', 'application/json');
      request.setRequestHeader('Authorization', bearer());
      request.upload.onprogress = ({ loaded, total }) => {
        if (signal.aborted) return;
        if (timeoutMs === undefined) restart();
        if (total) onProgress?.(Math.round((loaded / total) * 100));
      };
      request.onload = () => resolve({ status: request.status, text: request.responseText });
      request.onerror = reject;
      signal.addEventListener('abort', () => {
        request.abort();
        reject(new Error('Called off'));
      });
      request.send(form);
    }).then(({ status, text }) => judge<Answer>(status, text));
  const entry = { ...options };
  running.add(entry);
  const bounds = { signal: options.signal, timeoutMs: timeoutMs ?? STANDSTILL_MS };
  return within(bounds, send, 'Network Error').finally(() => running.delete(entry));
}
