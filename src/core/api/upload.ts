import axios from 'axios';
import { session } from '../session/session';
import { addressOf, bearer } from './api';
import { ApiFailure } from './ApiFailure';
import { judge, type Succeeded } from './judge';
import { limit } from './limit';

export type UploadOptions = {
  /** Whole percent of what has left the phone; the answer comes after 100. */
  onProgress?: (percent: number) => void;
  signal?: AbortSignal;
  timeoutMs?: number;
};

/**
 * Posts a form, whose files went in by `appendFile` of `platform/files`. Answers, fails and ends with the session as
 * `call` does. An update is posted to a path that ends in `?_method=PUT`.
 */
export async function upload<Answer>(
  path: string,
  form: FormData,
  { onProgress, signal, timeoutMs }: UploadOptions = {},
): Promise<Succeeded<Answer>> {
  const limits = limit([signal, session.signal()], timeoutMs);
  try {
    const response = await axios.post<string>(addressOf(path), form, {
      // No content type: the phone or the browser writes it, since it holds the boundary.
      headers: { Accept: 'application/json', Authorization: bearer() },
      signal: limits.signal,
      responseType: 'text',
      transformResponse: (text: string) => text,
      validateStatus: () => true,
      onUploadProgress: ({ loaded, total }) => {
        if (total && !limits.signal.aborted) onProgress?.(Math.round((loaded / total) * 100));
      },
    });
    if (limits.signal.aborted) throw new Error('Aborted');
    return judge<Answer>(response.status, response.data);
  } catch (error) {
    if (error instanceof ApiFailure) throw error;
    if (limits.isTimedOut()) throw new ApiFailure('timeout', 'Timed out');
    if (limits.signal.aborted) throw new ApiFailure('aborted', 'Aborted');
    throw new ApiFailure('offline', 'Network Error');
  } finally {
    limits.release();
  }
}
