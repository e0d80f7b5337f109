import { createStore } from 'zustand/vanilla';
import { lines } from '@/async/inTurn';
import { isOffline } from '@/core/api/ApiFailure';
import { limit } from '@/core/api/limit';
import { once } from '@/core/api/formerOnce';
import { pause, retry } from '@/core/api/retry';
import type { UploadOptions } from '@/core/api/upload';
import { compressMedia } from '@/core/media/compressMedia';
import type { Unsent } from '@/core/records/publishing';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { drop, find, keep } from '@/platform/unsentFiles';
import { withFiles } from './withFiles';

export type Phase = 'compressing' | 'publishing' | 'updating' | 'sharing';

export type Job<What> = {
  caption: string;
  /** What it is called while its files are compressed, and while it is sent. */
  phases: [compression: Phase, upload: Phase];
  /** Its files are small already. */
  isCompressed?: boolean;
  /** How often it is sent again for want of a network. = 0 */
  resends?: number;
  /** What `hasArrived` can't tell apart shares a line: it leaves in turn. */
  line: string;
  /** Asked just before it leaves: by this `hasArrived` tells it from what was there already. */
  before: (signal: AbortSignal) => Promise<string | number>;
  hasArrived: (before: string | number, signal: AbortSignal) => Promise<boolean>;
  send: (what: What, options: UploadOptions) => Promise<unknown>;
};

/**
 * - cancelled: it is not there, and nobody needs to be told.
 * - failed: it is not there. Its record stays until it is sent again or forgotten.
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

export const renewed = <Item extends Omit<Unsent, 'until'>>(item: Item) => ({ ...item, until: Date.now() + DAY_MS });

/** Those that this session has in hand. */
const taken = perSession(() => new Set<string>());

export function newUnsent<What extends object>(kind: Unsent['kind'], what: What): Unsent<What> {
  const id = `${Date.now()}-${Math.random()}`;
  taken().add(id);
  return renewed({ id, kind, what });
}

const rows = storage.unsentPublications;

function store(item: Unsent) {
  rows.update((all = []) => {
    const isKnown = all.some(({ id }) => id === item.id);
    return isKnown ? all.map((other) => (other.id === item.id ? item : other)) : [...all, item];
  });
}

export const forgetUnsent = ({ id }: Unsent) => rows.update((all) => all?.filter((other) => other.id !== id));

export const mayHaveArrived = ({ before }: Unsent) => before !== undefined;

/** It stays stored, but leaves only when the user says so again. */
export const hold = (item: Unsent) => store({ ...item, until: 0 });
export const isHeld = (item: Unsent) => Date.now() > item.until && !mayHaveArrived(item);

/**
 * Hands over what an earlier run of the app, or an earlier session of the account, has left. What may be there goes
 * first: it would take what looks like it for itself. Without a network, what would leave now waits for it.
 */
export function resume<What extends object>(
  kind: Unsent['kind'],
  isOnline: boolean,
  send: (item: Unsent<What>) => unknown,
) {
  const left = rows.get()?.filter((item) => item.kind === kind && !taken().has(item.id)) ?? [];
  const others = left.filter((item) => !mayHaveArrived(item) && (isOnline || isHeld(item)));
  for (const item of [...left.filter(mayHaveArrived), ...others]) {
    taken().add(item.id);
    send({ ...item } as Unsent<What>);
  }
}

/** The latest one that is at work. */
export const shownOf = (operations: Operation[]) => operations.filter(({ isResting }) => !isResting).at(-1);

const inTurn = perSession(lines);

/**
 * What leaves the phone in the background, each with its own progress and cancel. It is stored until the back end has
 * it, so that it goes on after the end of the app or of its session.
 */
export function createOutbox() {
  const operations = createStore<Operation[]>(() => []);
  const write = (change: (all: Operation[]) => Operation[]) => operations.setState(change, true);

  /** Never rejects. */
  async function run<What extends object>(item: Unsent<What>, job: Job<What>): Promise<PublicationOutcome> {
    const { id } = item;
    const { line, caption, phases, resends = 0 } = job;
    const ofSession = session.signal();
    const own = new AbortController();
    const { signal, release } = limit([own.signal, ofSession]);

    /** As it is sent: there is one from the moment when it begins to leave. */
    let small: What | undefined;
    /** All of it, so that a cancel can't call it back. */
    let hasLeft = mayHaveArrived(item);

    const show = (news: Partial<Operation>) =>
      write((all) => all.map((one) => (one.id === id ? { ...one, ...news } : one)));
    function note(news: Partial<Unsent<What>>) {
      if (ofSession.aborted) return; // it lies aside by now
      Object.assign(item, news);
      store(item);
    }

    async function send() {
      hasLeft = false;
      if (Date.now() > item.until) throw new Error('It has waited too long to leave by itself.');
      small ??= await compressAll(item.what, { signal, onProgress: (percent) => show({ percent }) }, job);
      show({ phase: phases[1], percent: 0 });
      if (!mayHaveArrived(item)) note({ before: await job.before(signal) });
      const onProgress = (percent: number) => {
        hasLeft = percent === 100;
        show({ percent });
      };
      await job.send(small, { signal, onProgress });
    }
    const isThere = (until: AbortSignal) => async () =>
      item.before !== undefined && (await job.hasArrived(item.before, until));

    async function attempt() {
      show({ isResting: false });
      try {
        await once(send, isThere(signal), { signal, mayBeThere: mayHaveArrived(item) });
      } catch (failure) {
        if (own.signal.aborted && hasLeft && (await arrivesLate(isThere(ofSession), ofSession))) return;
        note({ before: undefined }); // what looks like it leaves next, and must not stand for it
        show({ isResting: true });
        throw failure;
      }
    }

    function cancel() {
      note({ until: 0 });
      own.abort();
    }
    signal.addEventListener('abort', () => write((all) => all.filter((one) => one.id !== id)));
    note({});
    const phase = phases[hasLeft ? 1 : 0];
    write((all) => [...all, { id, line, caption, phase, percent: 0, isResting: false, cancel }]);

    try {
      const kept = withFiles(item.what, keep); // at once, even if others go first
      await inTurn()(line, async () => {
        note({ what: await kept });
        await retry(attempt, {
          signal,
          delaysMs: Array<number>(resends).fill(REST_MS),
          unless: (failure) => !isOffline(failure),
        });
      });
      if (ofSession.aborted) return { how: 'dropped' };
      forgetUnsent(item);
      void withFiles(item.what, drop);
      return { how: 'sent' };
    } catch (failure) {
      if (ofSession.aborted) return { how: 'dropped' };
      // A cancel of what was half on its way is told.
      if (!own.signal.aborted || (small && !hasLeft)) return { how: 'failed', failure };
      forgetUnsent(item);
      return { how: 'cancelled' };
    } finally {
      own.abort(); // takes it off the strip, and stops the other compressions where one has failed
      release();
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

async function arrivesLate(isThere: () => Promise<boolean>, signal: AbortSignal) {
  await pause(REST_MS, signal);
  return once(async () => false, isThere, { signal, mayBeThere: true });
}
