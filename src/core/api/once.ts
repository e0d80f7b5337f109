import { lines } from '@/async/lines';
import { inTime } from '@/async/inTime';
import { isOnline, onOnlineChange } from '@/platform/network';
import { perSession } from '../session/perSession';
import { session } from '../session/session';
import { ApiFailure, hasNotLeft, isAborted, isNotThere, isUnanswered, isUnknown, mayComeLate } from './ApiFailure';
import { limit } from './limit';
import { OFFLINE } from './request';
import { pause } from './retry';

/** The signal ends its request with whoever wants it. */
type Send<Result> = (signal: AbortSignal) => Promise<Result>;
type Found<Result> = Promise<Result | false | undefined>;
/** Gives what has come of it, or `false` or nothing where it is not there. It only looks, and changes nothing. */
type Look<Result> = () => Found<Result>;

/** For a look that is only a help: nothing waits for it for long. */
export const briefly = <Answer>(look: Promise<Answer>) => inTime(BRIEF_MS, look);

type Options = {
  /** Ends it: a sheet that is closed calls off what it was asking for. */
  signal?: AbortSignal;
  /** Nobody waits before a spinner: where nothing gets through, it looks for as long as that takes. */
  isPatient?: boolean;
};

/** All of what was cut off may have left, and be at work on the other side for a while: what isn't there by then never comes. */
const SETTLED_MS = 25_000;
/** Before the first look for it; twice as long before each further one. */
const REST_MS = 2000;
const LONGEST_REST_MS = 12_000;
/** Looks that fail one after the other. */
const MOST_FAULTS = 4;
const LOOK_LIMIT_MS = 8000;
/** For all looks together: whoever waits has perhaps waited half a minute for the answer already. */
const SEARCH_LIMIT_MS = 30_000;
const BRIEF_MS = 4000;

/**
 * For what sets something, and may be repeated without harm. Where nobody knows whether it was done, `isSo` looks.
 *
 *     await once(() => postMuted(user_id), async () => isAmong(await loadMuted(), user_id));
 *
 * It rejects when the thing surely wasn't done, was called off, or when it can't be known (`isUnsure`). It never sends
 * again by itself.
 */
export async function once<Result, Other>(
  send: Send<Result>,
  isSo: Look<Other>,
  /** `mayBeSo`: a "no" may only mean that it is so already, as when somebody else was quicker. */
  { mayBeSo = false, ...options }: Options & { mayBeSo?: boolean } = {},
): Promise<Result | Other> {
  const { signal, release } = limit([options.signal, session.signal()]);
  try {
    await mustBeOnline(signal);
    try {
      return await send(signal);
    } catch (failure) {
      const found = isUnknown(failure)
        ? await search(isSo, mayComeLate(failure), signal, options)
        : mayBeSo && !isAborted(failure) && (await isSo().catch(() => undefined));
      if (found) return found;
      throw failure;
    }
  } finally {
    release();
  }
}

/**
 * Kept of a thing from when it leaves until it is known to be there.
 * `before`: the mark that tells it from all that was there already. `wasSought`: it was looked for long enough, and
 * whoever wanted it has heard that it failed, or that it isn't known.
 */
export type Trace<Mark> = { before?: Mark; wasSought?: boolean };

export type Thing<Result, Other, Mark> = {
  /** What can't be told apart bears one name. It leaves in turn. */
  name: string;
  /** Whatever must be done on the phone first, such as making a film smaller. */
  prepare?: (signal: AbortSignal) => Promise<unknown>;
  /** Asked just before it leaves, such as for the newest id. Only a help: where it fails or is slow, `known` stands in. */
  before: () => Promise<Mark>;
  /** The same from what the phone has heard, if that tells. */
  known: () => Mark | undefined;
  send: Send<Result>;
  /** It only looks, and passes over all that was there before. */
  find: (before: Mark) => Found<Other>;
};

/** Where the trace is kept. */
export type Memory<Mark> = { get: () => Trace<Mark> | undefined; set: (trace?: Trace<Mark>) => void };

const traces = perSession(() => new Map<string, Trace<unknown>>());

function inSession<Mark>(name: string): Memory<Mark> {
  const all = traces();
  return {
    get: () => all.get(name) as Trace<Mark> | undefined,
    set: (trace) => void (trace ? all.set(name, trace) : all.delete(name)),
  };
}

const inTurn = perSession(lines);

/**
 * For what must not be there twice, since no request carries an id by which the back end would know it again.
 *
 *     await makeOnce({
 *       name: `reply ${text}`,
 *       before: newestReply,
 *       known: () => undefined,
 *       send: () => postReply(text),
 *       find: async (before) => (await newestReply()) > before,
 *     });
 *
 * It rejects as `once` does, and never sends again by itself. Whoever tries again after that calls it once more: what
 * has left before is then looked for first, by the mark of the first time.
 */
export const makeOnce = <Result, Other, Mark>(
  { name, prepare, before, known, send, find }: Thing<Result, Other, Mark>,
  { memory = inSession<Mark>(name), ...options }: Options & { memory?: Memory<Mark> } = {},
): Promise<Result | Other> =>
  inTurn()(name, async () => {
    const { signal, release } = limit([options.signal, session.signal()]);

    async function look({ before: mark }: Trace<Mark>, comesLate: boolean) {
      if (mark === undefined) {
        if (comesLate && options.isPatient) await pause(SETTLED_MS, signal); // what leaves next must not overtake it
        throw unsure();
      }
      return search(() => find(mark), comesLate, signal, options);
    }

    /** Whoever has heard that it failed, or that it isn't known, and asks again, waits for one look alone. */
    const lookOnce = async ({ before: mark }: Trace<Mark>) =>
      mark !== undefined && briefly(find(mark)).catch(() => undefined);

    async function leave(earlier?: Trace<Mark>) {
      await prepare?.(signal);
      await mustBeOnline(signal);
      // Not as sought any more: what leaves now is looked for anew.
      const trace = { before: earlier?.before ?? (await briefly(before()).catch(known)) };
      if (signal.aborted) throw calledOff();
      memory.set(trace);
      try {
        return await send(signal);
      } catch (failure) {
        const found = isUnknown(failure) && (await look(trace, mayComeLate(failure)));
        if (found) return found;
        const isCertain = hasNotLeft(failure) || (!isUnknown(failure) && !signal.aborted);
        if (isCertain) memory.set(earlier); // no more than before has come of it
        throw failure;
      }
    }

    try {
      const earlier = memory.get();
      const result =
        (earlier && (await (earlier.wasSought ? lookOnce(earlier) : look(earlier, true)))) || (await leave(earlier));
      memory.set();
      return result;
    } catch (failure) {
      const trace = memory.get();
      if (trace && !signal.aborted) memory.set({ ...trace, wasSought: true });
      throw failure;
    } finally {
      release();
    }
  });

async function mustBeOnline(signal: AbortSignal) {
  // Without a network nothing leaves, and that is certain.
  if (!(await isOnline().catch(() => true))) throw new ApiFailure('offline', OFFLINE);
  if (signal.aborted) throw calledOff();
}

const calledOff = () => new ApiFailure('aborted', 'Aborted');
const unsure = () => new ApiFailure('unsure', 'Nobody knows');

/** Nothing: it is surely not there. `comesLate`: that is certain only after a while. */
function search<Result>(look: Look<Result>, comesLate: boolean, signal: AbortSignal, { isPatient = false }: Options) {
  const search = lookAgain(look, comesLate, signal, isPatient);
  return isPatient
    ? search
    : inTime(SEARCH_LIMIT_MS, search).catch(() => {
        throw signal.aborted ? calledOff() : unsure();
      });
}

async function lookAgain<Result>(
  look: Look<Result>,
  comesLate: boolean,
  signal: AbortSignal,
  isPatient: boolean,
): Promise<Result | undefined> {
  let restedMs = 0;
  let faults = 0;
  for (let restMs = comesLate ? REST_MS : 0; ; restMs = Math.min(2 * restMs || REST_MS, LONGEST_REST_MS)) {
    if (await restOrNetwork(restMs, signal)) restedMs += restMs;
    const isSettled = !comesLate || restedMs >= SETTLED_MS;
    try {
      const found = await (isPatient ? look() : inTime(LOOK_LIMIT_MS, look()));
      if (found || isSettled) return found || undefined;
      faults = 0;
    } catch (failure) {
      if (signal.aborted) throw calledOff();
      if (isNotThere(failure)) return undefined;
      if (!(isPatient && isUnanswered(failure)) && ++faults === MOST_FAULTS) throw unsure();
    }
  }
}

/** For what is deleted: whether its load tells that it has gone. */
export const isGone = (load: Promise<unknown>): Promise<boolean> =>
  load.then(
    () => false,
    (failure: unknown) => isNotThere(failure) || Promise.reject(failure),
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
