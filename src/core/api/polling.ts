import { logBug } from '@/async/logBug';
import { withTimeout } from '@/async/withTimeout';
import { isOnline, onOnlineChange } from '@/platform/network';
import { abortedFailure, isGoneOrForbidden, isOutcomeUnknown, isUnanswered, outcomeUnknown } from './ApiFailure';
import { pause } from './retry';

// Polls the server after a lost answer, to find out whether it has processed the request.

/**
 * Loads from the server and returns the item, or `false` or undefined if the server doesn't have it. It must not change
 * anything.
 */
export type Search<Result> = () => Promise<Result | false | undefined>;

/**
 * The server may process an interrupted request this much later. An item that it doesn't have by then never arrived.
 */
export const SETTLED_MS = 25_000;
/** The wait before the first search. It doubles each time. */
const FIRST_DELAY_MS = 2000;
const MAX_DELAY_MS = 12_000;
/** Failed searches in a row before the outcome counts as unknown. */
const MAX_FAILURES = 4;
const SEARCH_TIMEOUT_MS = 8000;
/** For all searches together: the user may already have waited 30 s for the answer. */
const TOTAL_TIMEOUT_MS = 30_000;
const SHORT_TIMEOUT_MS = 4000;

/** For requests whose answer is useful but not required. */
export const withShortTimeout = <Answer>(request: Promise<Answer>) => withTimeout(SHORT_TIMEOUT_MS, request);

type PollOptions = {
  /** The request may still arrive, so an empty result counts only after `SETTLED_MS`. */
  mayArriveLate: boolean;
  /** No user is waiting: keep polling while offline, without a time limit. */
  inBackground?: boolean;
};

/** Resolves with undefined if the server certainly doesn't have the item. Rejects if the searches fail. */
export function pollUntilFound<Result>(
  search: Search<Result>,
  signal: AbortSignal,
  options: PollOptions,
): Promise<Result | undefined> {
  const found = poll(search, signal, options);
  return options.inBackground
    ? found
    : withTimeout(TOTAL_TIMEOUT_MS, found).catch((failure: unknown) => {
        if (signal.aborted) throw abortedFailure();
        throw isOutcomeUnknown(failure) ? failure : outcomeUnknown();
      });
}

async function poll<Result>(search: Search<Result>, signal: AbortSignal, { mayArriveLate, inBackground }: PollOptions) {
  // How much longer the request may still arrive. Pauses shorten this time, and while a user waits, successful searches
  // do too.
  let remainingMs = mayArriveLate ? SETTLED_MS : 0;
  let delayMs = mayArriveLate ? FIRST_DELAY_MS : 0;
  let failures = 0;
  for (;;) {
    if (delayMs > 0) {
      const wasFullPause = await pauseOrOnline(delayMs, signal);
      if (wasFullPause) remainingMs -= delayMs;
    }
    const startedAt = performance.now();
    try {
      const found = await (inBackground ? search() : withTimeout(SEARCH_TIMEOUT_MS, search()));
      if (found || remainingMs <= 0) return found || undefined;
      if (!inBackground) remainingMs -= performance.now() - startedAt;
      failures = 0;
    } catch (failure) {
      if (signal.aborted) throw abortedFailure();
      logBug(failure);
      if (isGoneOrForbidden(failure)) return undefined;
      const keepsWaiting = inBackground && isUnanswered(failure);
      if (!keepsWaiting) failures++;
      if (failures === MAX_FAILURES) throw outcomeUnknown(failure);
    }
    delayMs = nextDelay(delayMs, remainingMs);
  }
}

function nextDelay(previousMs: number, remainingMs: number): number {
  const delayMs = previousMs === 0 ? FIRST_DELAY_MS : Math.min(2 * previousMs, MAX_DELAY_MS);
  return remainingMs > 0 ? Math.min(delayMs, remainingMs) : delayMs; // the last search runs when the time is over
}

/** Whether the server has deleted a record. `load` is the request that loads it. */
export const isGone = (load: Promise<unknown>): Promise<boolean> =>
  load.then(
    () => false,
    (failure: unknown) => isGoneOrForbidden(failure) || Promise.reject(failure),
  );

export async function untilOnline(signal: AbortSignal, onOffline?: () => void) {
  while (!(await isOnline().catch(() => true))) {
    onOffline?.();
    await pauseOrOnline(MAX_DELAY_MS, signal);
  }
}

/** Resolves with true after the pause, or with false as soon as the phone is online again. */
async function pauseOrOnline(delayMs: number, signal: AbortSignal) {
  let unsubscribe = () => {};
  const isBack = new Promise<boolean>((resolve) => {
    let wasOnline = true;
    unsubscribe = onOnlineChange((isOnlineNow) => {
      if (isOnlineNow && !wasOnline) resolve(false);
      wasOnline = isOnlineNow;
    });
  });
  return Promise.race([pause(delayMs, signal).then(() => true), isBack]).finally(unsubscribe);
}
