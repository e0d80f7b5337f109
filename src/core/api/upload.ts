import { doubtSession } from './access';
import { addressOf, bearer } from './api';
import { ApiFailure } from './ApiFailure';
import { judge, type Succeeded } from './judge';
import { request } from './request';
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
  let isPartial = true;
  let hasBegun = false;
  const send = async (signal: AbortSignal, restart: () => void) => {
    const { status, text } = await request(addressOf(path), {
      method: 'POST',
      // No content type: the phone or the browser writes it, since it holds the boundary.
      headers: { accept: 'application/json', authorization: bearer() },
      body: form,
      signal,
      onSent({ loaded, total }) {
        if (signal.aborted) return;
        if (timeoutMs === undefined) restart();
        hasBegun = true;
        isPartial &&= loaded < total;
        if (total) onProgress?.(Math.round((loaded / total) * 100));
      },
    }).catch((failure) => {
      // An iPhone can't call off what it has not begun to send: it leaves all the same.
      if (signal.aborted && !hasBegun) isPartial = false;
      throw failure;
    });
    if (status === 401) await doubtSession();
    return judge<Answer>(status, text);
  };
  const entry = { ...options };
  running.add(entry);
  const bounds = { signal: options.signal, timeoutMs: timeoutMs ?? STANDSTILL_MS };
  return within(bounds, send, 'Network Error')
    .catch((failure: ApiFailure) => {
      if (!isPartial || failure.rawStatus) throw failure;
      throw new ApiFailure(failure.kind, failure.message, { ...failure, isPartial });
    })
    .finally(() => running.delete(entry));
}
