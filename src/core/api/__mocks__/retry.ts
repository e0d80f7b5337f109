import type { pause as realPause, retry as realRetry } from '../retry';

// For `jest.mock('@/core/api/retry')`: as many retries as in the app, but without the pauses.
const actual = jest.requireActual<{ pause: typeof realPause; retry: typeof realRetry }>('../retry');

export const retry: typeof realRetry = (attempt, { delaysMs = [0, 0, 0], ...options } = {}) =>
  actual.retry(attempt, { ...options, delaysMs: delaysMs.map(() => 0) });
export const pause: typeof realPause = (_, signal) => actual.pause(0, signal);
