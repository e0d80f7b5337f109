import { isOnline, onOnlineChange } from '@/platform/network';
import { session } from '../session/session';
import { OFFLINE } from './request';
import { ApiFailure, isAborted, isNotThere, isRefused, isUnknown } from './ApiFailure';
import { limit } from './limit';
import { pause } from './retry';

type Options = {
  signal?: AbortSignal;
  /** It may have left before, as by an app that has ended meanwhile: it is looked for first. */
  mayBeThere?: boolean;
  /** A "no" may only mean that it is so already, as when somebody else was quicker: it is looked for then too. */
  mayBeSo?: boolean;
};

/** What was cut off may still be at work on the other side. */
const FIRST_REST_MS = 2000;
const LONGEST_REST_MS = 30_000;

/**
 * For what must not happen twice, since no request carries an id by which the back end would know it again. Where
 * nobody knows whether it was done, `find` looks for it: it gives what has come of it, or `false` or nothing where it
 * is not there, and rejects where that can't be told. It then looks again, when the network is back at the latest, and
 * nothing is sent, given up or told as a failure meanwhile.
 *
 *     await once(() => postReply(text), () => hasReply(text));
 *
 * It rejects only when the thing surely wasn't done, or was called off. It never sends again by itself: whoever tries
 * again after a rejection does it by another `once`.
 *
 * What looks alike must leave in turn (`lines`), and `find` must pass over what was there before it left.
 */
export async function once<Result, Found>(
  send: () => Promise<Result>,
  find: () => Promise<Found | false | undefined>,
  { signal: own, mayBeThere = false, mayBeSo = false }: Options = {},
): Promise<Result | Found> {
  const { signal, release } = limit([own, session.signal()]);
  try {
    const found = mayBeThere && (await untilKnown(find, signal));
    if (found) return found;
    // Without a network nothing leaves, and that is certain.
    if (!(await isOnline().catch(() => true))) throw new ApiFailure('offline', OFFLINE);
    if (signal.aborted) throw new ApiFailure('aborted', 'Aborted');
    try {
      return await send();
    } catch (failure) {
      let result: Found | false | undefined;
      if (isUnknown(failure)) result = await untilKnown(find, signal, FIRST_REST_MS);
      else if (mayBeSo && !isAborted(failure)) result = await find().catch(() => undefined);
      if (result) return result;
      throw failure;
    }
  } finally {
    release();
  }
}

/** For what is deleted: whether its load tells that it has gone. */
export const isGone = (load: Promise<unknown>): Promise<boolean> =>
  load.then(
    () => false,
    (failure: unknown) => isNotThere(failure) || Promise.reject(failure),
  );

/** For what is refused where it is there already: asks for it once more, and whether it is there by then. */
export const isThereAfter = (request: Promise<unknown>): Promise<boolean> =>
  request.then(
    () => true,
    (failure: unknown) => isRefused(failure) || Promise.reject(failure),
  );

/** Loads again and again until there is an answer. Nothing: the place has gone. */
export async function untilKnown<Found>(find: () => Promise<Found>, signal: AbortSignal, firstRestMs = 0) {
  for (let restMs = firstRestMs; ; restMs = Math.min(2 * restMs || FIRST_REST_MS, LONGEST_REST_MS)) {
    await restOrNetwork(restMs, signal);
    try {
      return await find();
    } catch (failure) {
      if (isAborted(failure)) throw failure;
      if (isNotThere(failure)) return undefined;
    }
  }
}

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
  const isBack = new Promise<void>((resolve) => {
    let wasOnline = true;
    stop = onOnlineChange((isOnlineNow) => {
      if (isOnlineNow && !wasOnline) resolve();
      wasOnline = isOnlineNow;
    });
  });
  await Promise.race([pause(restMs, signal), isBack]).finally(stop);
}
