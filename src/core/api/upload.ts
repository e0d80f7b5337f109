import { sentPart } from '@/platform/sentPart';
import { checkSession } from './sessionCheck';
import { addressOf, bearer } from './api';
import { parseAnswer, type Succeeded } from './parseAnswer';
import { request } from './request';
import { withAbortAndTimeout } from './withAbortAndTimeout';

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
  const send = async (signal: AbortSignal, restart: () => void) => {
    const { status, text } = await request(addressOf(path), {
      method: 'POST',
      // No content type: the phone or the browser writes it, since it holds the boundary.
      headers: { accept: 'application/json', authorization: bearer() },
      body: form,
      signal,
      onSent(progress) {
        if (signal.aborted) return;
        if (timeoutMs === undefined) restart();
        onProgress?.(Math.round(sentPart(progress) * 100));
      },
    });
    if (status === 401) await checkSession();
    return parseAnswer<Answer>(status, text);
  };
  const entry = { ...options };
  running.add(entry);
  const bounds = { signal: options.signal, timeoutMs: timeoutMs ?? STANDSTILL_MS };
  return withAbortAndTimeout(bounds, send, 'Network Error').finally(() => running.delete(entry));
}
