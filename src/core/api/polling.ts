import { withTimeout } from '@/async/withTimeout';
import { isOnline, onOnlineChange } from '@/platform/network';
import { abortedFailure, isGoneOrForbidden, isUnanswered, isOutcomeUnknown, outcomeUnknown } from './ApiFailure';
import { pause } from './retry';

// What only looks, and sends nothing: whether something has arrived, whether it has gone, whether there is a network.

/** Gives what has come of it, or `false` or nothing where it is not there. It changes nothing. */
export type Look<Result> = () => Promise<Result | false | undefined>;

/** All of what was cut off may have left, and be at work on the other side for a while: what isn't there by then never comes. */
export const SETTLED_MS = 25_000;
/** Before the first look for it; twice as long before each further one. */
const REST_MS = 2000;
const LONGEST_REST_MS = 12_000;
/** Looks that fail one after the other. */
const MOST_FAULTS = 4;
const LOOK_LIMIT_MS = 8000;
/** For all looks together: whoever waits has perhaps waited half a minute for the answer already. */
const SEARCH_LIMIT_MS = 30_000;
const BRIEF_MS = 4000;

/** For a look that is only a help: nothing waits for it for long. */
export const withShortTimeout = <Answer>(look: Promise<Answer>) => withTimeout(BRIEF_MS, look);

type Search = {
  /** It may still be on its way: only after a while is it certain that it is not there. */
  comesLate: boolean;
  /** Nobody waits before a spinner: where nothing gets through, it looks for as long as that takes. */
  inBackground?: boolean;
};

/** Nothing: it is surely not there. */
export function pollUntilFound<Result>(
  look: Look<Result>,
  signal: AbortSignal,
  how: Search,
): Promise<Result | undefined> {
  const found = lookAgain(look, signal, how);
  return how.inBackground
    ? found
    : withTimeout(SEARCH_LIMIT_MS, found).catch((failure: unknown) => {
        throw signal.aborted ? abortedFailure() : isOutcomeUnknown(failure) ? failure : outcomeUnknown();
      });
}

async function lookAgain<Result>(look: Look<Result>, signal: AbortSignal, { comesLate, inBackground }: Search) {
  /** How long it may still come. Each rest counts, and where somebody waits each look that got through. */
  let openMs = comesLate ? SETTLED_MS : 0;
  let restMs = comesLate ? REST_MS : 0;
  let faults = 0;
  for (;;) {
    if (restMs > 0 && (await restOrNetwork(restMs, signal))) openMs -= restMs;
    const beganAt = performance.now();
    try {
      const found = await (inBackground ? look() : withTimeout(LOOK_LIMIT_MS, look()));
      if (found || openMs <= 0) return found || undefined;
      if (!inBackground) openMs -= performance.now() - beganAt;
      faults = 0;
    } catch (failure) {
      if (signal.aborted) throw abortedFailure();
      if (isGoneOrForbidden(failure)) return undefined;
      if (!(inBackground && isUnanswered(failure)) && ++faults === MOST_FAULTS) throw outcomeUnknown(failure);
    }
    restMs = Math.min(2 * restMs || REST_MS, LONGEST_REST_MS, openMs > 0 ? openMs : Infinity); // the last look is at its end
  }
}

/** For what is deleted: whether its load tells that it has gone. */
export const isGone = (load: Promise<unknown>): Promise<boolean> =>
  load.then(
    () => false,
    (failure: unknown) => isGoneOrForbidden(failure) || Promise.reject(failure),
  );

/** For what may wait as long as there is no network. */
export async function untilOnline(signal: AbortSignal, onWait?: () => void) {
  while (!(await isOnline().catch(() => true))) {
    onWait?.();
    await restOrNetwork(LONGEST_REST_MS, signal);
  }
}

/** Ends early when the network comes back. */
async function restOrNetwork(restMs: number, signal: AbortSignal) {
  let stop = () => {};
  const isBack = new Promise<boolean>((resolve) => {
    let wasOnline = true;
    stop = onOnlineChange((isOnlineNow) => {
      if (isOnlineNow && !wasOnline) resolve(false);
      wasOnline = isOnlineNow;
    });
  });
  return Promise.race([pause(restMs, signal).then(() => true), isBack]).finally(stop);
}
