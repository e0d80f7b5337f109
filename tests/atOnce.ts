import type { pause as realPause, retry as realRetry } from '@/core/api/retry';

// Whoever tries or looks again doesn't wait: `jest.mock('@/core/api/retry', () => jest.requireActual('…/tests/atOnce'))`.
const actual = jest.requireActual<{ pause: typeof realPause; retry: typeof realRetry }>('@/core/api/retry');

export const retry: typeof realRetry = (attempt, options) => actual.retry(attempt, { ...options, delaysMs: [0, 0, 0] });
export const pause: typeof realPause = (_, signal) => actual.pause(0, signal);
