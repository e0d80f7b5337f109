import { lines } from '@/async/lines';
import { isOnline } from '@/platform/network';
import { perSession } from '../session/perSession';
import { session } from '../session/session';
import { ApiFailure, calledOff, hasNotLeft, isAborted, isUnknown, isUnsure, mayComeLate, unsure } from './ApiFailure';
import { limit } from './limit';
import { briefly, type Look, search, SETTLED_MS } from './look';
import { OFFLINE } from './request';
import { pause } from './retry';

// What leaves once, also where its answer is lost.

/** The signal ends its request with whoever wants it. */
type Send<Result> = (signal: AbortSignal) => Promise<Result>;

type Options = {
  /** Ends it: a sheet that is closed calls off what it was asking for. */
  signal?: AbortSignal;
  /** As of `search`. */
  isPatient?: boolean;
};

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
  { mayBeSo = false, isPatient, ...options }: Options & { mayBeSo?: boolean } = {},
): Promise<Result | Other> {
  const { signal, release } = limit([options.signal, session.signal()]);
  try {
    await mustBeOnline(signal);
    try {
      return await send(signal);
    } catch (failure) {
      const found = isUnknown(failure)
        ? await search(isSo, signal, { comesLate: mayComeLate(failure), isPatient })
        : isPatient && hasNotLeft(failure)
          ? await untilThrough(isSo, signal)
          : mayBeSo && !isAborted(failure) && (await isSo().catch(() => undefined));
      if (found) return found;
      throw failure;
    }
  } finally {
    release();
  }
}

/**
 * Kept of a thing from when it leaves until it is known to be there. What happens when it is wanted again:
 *
 * - nothing kept: it leaves.
 * - a mark: it is looked for half a minute, then it leaves.
 * - a mark, and told: one look that is answered, then it leaves.
 * - no mark: nobody knows, and whoever wants it hears that.
 * - no mark, and told: it leaves with a new one.
 */
export type Trace<Mark> = {
  /** Tells it from all that was there before it first left. */
  mark?: Mark;
  /** Whoever wanted it has heard that it failed, or that it isn't known. */
  isTold?: boolean;
};

export type Thing<Result, Other, Mark> = {
  /** What can't be told apart bears one name. It leaves in turn. */
  name: string;
  /** Whatever must be done on the phone first, such as making a film smaller. */
  prepare?: (signal: AbortSignal) => Promise<unknown>;
  /** Asked just before it leaves, such as for the newest id. Only a help: where it fails or is slow, `known` stands in. */
  loadMark: () => Promise<Mark>;
  /** The same from what the phone has heard, if that tells. */
  known: () => Mark | undefined;
  send: Send<Result>;
  /** Passes over all that was there before. */
  find: (mark: Mark) => ReturnType<Look<Other>>;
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
 *       loadMark: newestReply,
 *       known: () => undefined,
 *       send: () => postReply(text),
 *       find: async (mark) => (await newestReply()) > mark,
 *     });
 *
 * It rejects as `once` does, and never sends again by itself. Whoever tries again after that calls it once more: what
 * has left before is then looked for first, by the mark of the first time.
 */
export const makeOnce = <Result, Other, Mark>(
  { name, prepare, loadMark, known, send, find }: Thing<Result, Other, Mark>,
  { memory = inSession<Mark>(name), isPatient, ...options }: Options & { memory?: Memory<Mark> } = {},
): Promise<Result | Other> =>
  inTurn()(name, async () => {
    const { signal, release } = limit([options.signal, session.signal()]);

    async function look({ mark }: Trace<Mark>, comesLate: boolean) {
      if (mark === undefined) {
        if (comesLate && isPatient) await pause(SETTLED_MS, signal); // what leaves next must not overtake it
        throw unsure();
      }
      return search(() => find(mark), signal, { comesLate, isPatient });
    }

    async function lookOnce({ mark }: Trace<Mark>) {
      if (mark === undefined) return undefined;
      const lookBriefly = () => briefly(find(mark));
      return lookBriefly().catch(async () => {
        if (!isPatient) await mustBeOnline(signal); // whoever waits hears at once that nothing leaves
        return look({ mark }, false).catch((unknown: unknown) => {
          if (!isUnsure(unknown)) throw unknown;
          return lookBriefly().catch((failure: unknown) => {
            // Its load is broken, not the line: whoever tries again has heard that nobody knows.
            if (failure instanceof ApiFailure && !mayComeLate(failure)) return undefined;
            throw unknown;
          });
        });
      });
    }

    async function leave(earlier?: Trace<Mark>) {
      await prepare?.(signal);
      await mustBeOnline(signal);
      // Not as told any more: what leaves now is looked for anew.
      const trace = { mark: earlier?.mark ?? (await briefly(loadMark()).catch(known)) };
      if (signal.aborted) throw calledOff();
      memory.set(trace);
      try {
        return await send(signal);
      } catch (failure) {
        const found = isUnknown(failure) && (await look(trace, mayComeLate(failure)));
        if (found) return found;
        const load = async () => void (await (trace.mark === undefined ? loadMark() : find(trace.mark)));
        if (isPatient && hasNotLeft(failure)) await untilThrough(load, signal);
        if (!isUnknown(failure) && !signal.aborted) memory.set(earlier); // no more than before has come of it
        throw failure;
      }
    }

    try {
      const earlier = memory.get();
      const result =
        (earlier && (await (earlier.isTold ? lookOnce(earlier) : look(earlier, true)))) || (await leave(earlier));
      memory.set();
      return result;
    } catch (failure) {
      const trace = memory.get();
      if (trace && !signal.aborted) memory.set({ ...trace, isTold: true });
      throw failure;
    } finally {
      release();
    }
  });

/** For what has left, and is not wanted any more: it sends nothing, and rejects where it isn't there. */
export const findOnly = <Other, Mark>(
  { name, find }: Pick<Thing<unknown, Other, Mark>, 'name' | 'find'>,
  options: Options & { memory: Memory<Mark> },
): Promise<Other> => {
  const refuse = () => Promise.reject(options.memory.get()?.mark === undefined ? unsure() : calledOff());
  return makeOnce({ name, prepare: refuse, loadMark: refuse, known: () => undefined, send: refuse, find }, options);
};

/** Nothing has left. Whoever has time hears of it when a look gets through: until then no further try would. */
const untilThrough = <Result>(look: Look<Result>, signal: AbortSignal) =>
  search(look, signal, { comesLate: false, isPatient: true }).catch(() => {
    if (signal.aborted) throw calledOff();
  });

async function mustBeOnline(signal: AbortSignal) {
  // Without a network nothing leaves, and that is certain.
  if (!(await isOnline().catch(() => true))) throw new ApiFailure('offline', OFFLINE);
  if (signal.aborted) throw calledOff();
}
