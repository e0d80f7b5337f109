import { createStore } from 'zustand/vanilla';
import { lines } from '@/async/lines';
import { calledOff, isOffline, isUnsure } from '@/core/api/ApiFailure';
import { limit } from '@/core/api/limit';
import { findOnly, makeOnce, type Thing } from '@/core/api/once';
import { retry } from '@/core/api/retry';
import type { UploadOptions } from '@/core/api/upload';
import { compressMedia } from '@/core/media/compressMedia';
import type { Unsent } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { mayBeOutdated } from '@/core/storage/stored';
import { drop, find, keep } from '@/platform/unsentFiles';
import { withFiles } from './withFiles';

/** `checking`: it is not wanted any more, but may have left. */
export type Phase = 'compressing' | 'publishing' | 'updating' | 'sharing' | 'checking';

export type Mark = string | number;

export type Job<What> = {
  caption: string;
  /** What it is called while its files are compressed, and while it is sent. */
  phases: [compression: Phase, upload: Phase];
  /** Its files are small already. */
  isCompressed?: boolean;
  /** How often it is sent again for want of a network. = 0 */
  resends?: number;
  /** What `arrivedSince` can't tell apart bears one name. */
  name: string;
  /** It leaves in turn with all others of its line. = its name */
  line?: string;
  /** Without what this loads it can't leave. */
  prepare?: (item: Unsent, signal: AbortSignal) => Promise<unknown>;
  /** As of `makeOnce`. */
  loadMark: () => Promise<Mark>;
  known: () => Mark | undefined;
  /** What of its name is there that was not before: each by what it would be as a mark. */
  arrivedSince: (mark: Mark) => Promise<Mark[]>;
  send: (what: What, options: UploadOptions) => Promise<unknown>;
  /** What must follow once it is there. It may be repeated without harm. */
  finish?: (item: Unsent) => Promise<unknown>;
};

/**
 * - cancelled: it is not there, and nobody needs to be told.
 * - failed: it is not there, or nobody knows (`isUnsure`), or it was cancelled on its way. It stays stored, and leaves only
 *   when the user says so again.
 * - dropped: the session has ended. It goes on when its account is back.
 */
export type PublicationOutcome = { how: 'sent' | 'cancelled' | 'dropped' } | { how: 'failed'; failure: unknown };

export type Operation = {
  id: string;
  line: string;
  caption: string;
  phase: Phase;
  percent: number;
  /** Between two tries: off the strip. */
  isResting: boolean;
  cancel: () => void;
};

const DAY_MS = 24 * 60 * 60 * 1000;
const REST_MS = 2000;

const rows = storage.unsentPublications;

/** What is stored of it counts: others may have arrived since. */
export const latest = <What extends object>(item: Unsent<What>) =>
  (rows.get()?.find(({ id }) => id === item.id) as Unsent<What> | undefined) ?? item;

/** Not any more where a later edit has taken its place. */
export const isStored = (item: Unsent) => !!rows.get()?.some(({ id }) => id === item.id);

function store(item: Unsent) {
  rows.update((all = []) => {
    const isKnown = all.some(({ id }) => id === item.id);
    return isKnown ? all.map((other) => (other.id === item.id ? item : other)) : [...all, item];
  });
}

export const renewed = <What extends object>(item: Unsent<What>) => ({
  ...latest(item),
  until: Date.now() + DAY_MS,
  isCancelled: false,
});

/** Those that this session has in hand. */
const taken = perSession(() => new Set<string>());

export function newUnsent<What extends object>(kind: Unsent['kind'], what: What): Unsent<What> {
  const id = `${Date.now()}-${Math.random()}`;
  taken().add(id);
  return renewed({ id, kind, what, until: 0 });
}

export const forgetUnsent = ({ id }: Unsent) => rows.update((all) => all?.filter((other) => other.id !== id));

/** Nobody has heard what has come of it. */
export const mayHaveArrived = ({ trace }: Unsent) => !!trace && !trace.isTold;

/** It left when nothing told it from what was there before: no look can find it. */
export const isUntraceable = ({ trace }: Unsent) => !!trace && trace.mark === undefined;

/** Nobody wants it any more. What may have arrived is sent as cancelled, which only looks for it. */
export function dismiss<What extends object>(item: Unsent<What>, send: (item: Unsent<What>) => unknown) {
  const left = latest(item);
  if (mayHaveArrived(left)) send({ ...left, isCancelled: true });
  else forgetUnsent(item);
}

/** It stays stored until the user has answered, and leaves only when they say so again. */
export const hold = (item: Unsent) => store({ ...latest(item), until: 0, isCancelled: false });
export const isHeld = (item: Unsent) => Date.now() > item.until && !mayHaveArrived(item);

/** Whoever was told that it failed is asked before it leaves again. */
const asIfLeft = (item: Unsent): Unsent => ({ ...item, trace: { mark: item.after, isTold: isHeld(item) } });

/**
 * Hands over what an earlier run of the app, or an earlier session of the account, has left. What may be there goes
 * first: it would take what looks like it for itself. Without a network, what would leave now waits for it.
 */
export function resume<What extends object>(
  kind: Unsent['kind'],
  isOnline: boolean,
  send: (item: Unsent<What>) => unknown,
  /** = what is held is handed over too */
  withHeld = true,
) {
  const ofKind = (item: Unsent) => item.kind === kind && !taken().has(item.id);
  if (mayBeOutdated()) rows.update((all) => all?.map((item) => (ofKind(item) && !item.trace ? asIfLeft(item) : item)));
  const left = rows.get()?.filter(ofKind) ?? [];
  const others = left.filter((item) => !mayHaveArrived(item) && (isHeld(item) ? withHeld : isOnline));
  for (const item of [...left.filter(mayHaveArrived), ...others]) {
    taken().add(item.id);
    send(item as Unsent<What>);
  }
}

/** The latest one that is at work. */
export const shownOf = (operations: Operation[]) => operations.filter(({ isResting }) => !isResting).at(-1);

const inTurn = perSession(lines);

/** Of these names one has arrived, and what the phone has heard may be older. */
const arrived = perSession(() => new Set<string>());

/**
 * All of its name that has left before counts one more. What was found among `arrivals` may have come before another's
 * mark, which then knows of it: more of them stand there than others account for.
 */
function noteArrival({ id, name, later = 0 }: Unsent, arrivals: number[]) {
  const isLater = ({ trace, later: counted = 0 }: Unsent) =>
    trace && arrivals.filter((one) => one <= Number(trace.mark)).length <= Math.max(0, later - counted);
  arrived().add(name!);
  rows.update((all) =>
    all
      ?.filter((other) => other.id !== id)
      .map((other) => (other.name === name && isLater(other) ? { ...other, later: (other.later ?? 0) + 1 } : other)),
  );
}

/**
 * What leaves the phone in the background, each with its own progress and cancel. It is stored until the back end has
 * it, so that it goes on after the end of the app or of its session. What was told as failed or cancelled never leaves by
 * itself.
 */
export function createOutbox() {
  const operations = createStore<Operation[]>(() => []);
  const write = (change: (all: Operation[]) => Operation[]) => operations.setState(change, true);

  /** Never rejects. */
  async function run<What extends object>(item: Unsent<What>, job: Job<What>): Promise<PublicationOutcome> {
    const { id } = item;
    const { name, line = name, caption, phases, resends = 0 } = job;
    const ofSession = session.signal();
    const own = new AbortController();
    const { signal, release } = limit([own.signal, ofSession]);

    // Known by its cancel: a session may begin with what the end of the one before has not let go yet.
    const show = (news: Partial<Operation>) =>
      write((all) => all.map((one) => (one.cancel === cancel ? { ...one, ...news } : one)));
    const end = () => write((all) => all.filter((one) => one.cancel !== cancel));
    const onProgress = (percent: number) => show({ percent });
    const stored = () => latest(item);
    function note(news: Partial<Unsent<What>>) {
      if (!ofSession.aborted) store({ ...stored(), ...news }); // else it lies aside by now
    }
    const isWanted = () => Date.now() < stored().until && !stored().isCancelled;
    function mustBeWanted() {
      if (!isWanted()) throw calledOff();
    }

    let small: What | undefined;
    let found: number[] = [];
    const thing: Thing<unknown, true, Mark> = {
      name,
      async prepare() {
        mustBeWanted();
        small ??= await compressAll(stored().what, { signal, onProgress }, job);
        show({ phase: phases[1], percent: 0 });
        await job.prepare?.(stored(), signal);
      },
      loadMark: job.loadMark,
      known: () => (arrived().has(name) ? undefined : job.known()),
      send(signal) {
        found = [];
        return job.send(small!, { signal, onProgress });
      },
      async find(mark) {
        const arrivals = await job.arrivedSince(mark);
        if (arrivals.length <= (stored().later ?? 0)) return false;
        found = arrivals.map(Number);
        return true;
      },
    };
    const memory = {
      get: () => stored().trace,
      // A new mark knows by itself of all that has arrived before it.
      set: (trace: Unsent['trace']) =>
        note({ trace, ...(trace && trace.mark !== stored().trace?.mark && { later: 0 }) }),
    };

    async function attempt() {
      show({ isResting: false });
      try {
        await makeOnce(thing, { memory, signal, isPatient: true });
      } catch (failure) {
        show({ isResting: true });
        throw failure;
      }
    }

    async function leave() {
      const delaysMs = Array<number>(resends).fill(REST_MS);
      try {
        mustBeWanted();
        await retry(attempt, { signal, delaysMs, unless: (failure) => !isOffline(failure) });
      } catch (failure) {
        if (signal.aborted || isWanted() || !stored().trace) throw failure;
        show({ phase: 'checking', isResting: false });
        await findOnly(thing, { memory, isPatient: true });
      }
    }

    function cancel() {
      note({ isCancelled: true });
      show({ isResting: true });
      own.abort();
    }
    signal.addEventListener('abort', () => ofSession.aborted && end());
    taken().add(id);
    note({ until: item.until, isCancelled: item.isCancelled, name, after: stored().after ?? job.known() });
    const phase = phases[stored().trace ? 1 : 0];
    write((all) => [...all, { id, line, caption, phase, percent: 0, isResting: false, cancel }]);

    try {
      const kept = withFiles(stored().what, keep); // at once, even if others go first
      await inTurn()(line, async () => {
        note({ what: await kept });
        if (stored().hasArrived) mustBeWanted();
        else await leave();
        if (job.finish) {
          note({ hasArrived: true });
          await retry(() => job.finish!(stored()));
        }
        if (ofSession.aborted) return;
        const { what } = stored();
        noteArrival(stored(), found);
        // The composer of a further edit may hold its files: they go at the next start.
        if (item.kind !== 'edit') void withFiles(what, drop);
      });
      return { how: ofSession.aborted ? 'dropped' : 'sent' };
    } catch (failure) {
      if (ofSession.aborted) return { how: 'dropped' };
      if (stored().isCancelled && !mayHaveArrived(stored()) && !isUnsure(failure)) {
        forgetUnsent(item);
        return { how: 'cancelled' };
      }
      hold(item);
      return { how: 'failed', failure };
    } finally {
      own.abort(); // where one compression has failed, the others stop
      release();
      end();
    }
  }

  return { operations, run };
}

async function compressAll<What>(what: What, { signal, onProgress }: UploadOptions, { isCompressed }: Job<What>) {
  const fractions: number[] = [];
  return withFiles(what, async (file) => {
    const place = fractions.push(0) - 1;
    const tell = (fraction: number) => {
      fractions[place] = fraction;
      onProgress?.(Math.round((100 * fractions.reduce((sum, one) => sum + one)) / fractions.length));
    };
    const kept = await find(file);
    if (!kept) throw new Error('The file has gone.'); // an iPhone would never end its upload
    const copy = isCompressed ? kept : await compressMedia(kept, { signal, onProgress: tell });
    tell(1);
    return copy;
  });
}
