import { createStore } from 'zustand/vanilla';
import { isOffline, isUnanswered } from '@/core/api/ApiFailure';
import { limit } from '@/core/api/limit';
import { pause, retry } from '@/core/api/retry';
import { compressMedia } from '@/core/media/compressMedia';
import { session } from '@/core/session/session';
import type { MediaFile } from '@/platform/mediaFile';

export type Phase = 'compressing' | 'publishing' | 'updating' | 'sharing';

export type Sending = {
  /** The smaller copy of one of the job's files. */
  compressed: (file: MediaFile) => MediaFile;
  signal: AbortSignal;
  onProgress: (percent: number) => void;
};

export type Job = {
  caption: string;
  /** What it is called while its files are compressed, and while it is sent. */
  phases: [compression: Phase, upload: Phase];
  files: MediaFile[];
  send: (sending: Sending) => Promise<unknown>;
  /** How often it may be sent again for want of a network. = 0 */
  resends?: number;
  /**
   * For what must not arrive twice: asks the back end whether it is there, and rejects where that can't be told. After
   * a lost answer nothing is sent again until this has said no.
   */
  hasArrived?: (signal: AbortSignal) => Promise<boolean>;
};

/** A cancel is a failure. `dropped`: the session has ended, and nobody is to be told anything. */
export type Outcome = { how: 'sent' | 'dropped' } | { how: 'failed'; failure: unknown };

export type Operation = {
  id: number;
  caption: string;
  phase: Phase;
  percent: number;
  /** Between two tries: off the strip. */
  isResting: boolean;
  cancel: () => void;
};

type Show = (change: Partial<Operation>) => void;

const REST_MS = 2000;
const ASKING_DELAYS_MS = [REST_MS, REST_MS, REST_MS, REST_MS];

/** The latest one that is at work. */
export const shownOf = (operations: Operation[]) => operations.filter(({ isResting }) => !isResting).at(-1);

/** What leaves the phone in the background. Each operation has its own progress and cancel, and ends with its session. */
export function createOutbox() {
  const operations = createStore<Operation[]>(() => []);
  const write = (change: (all: Operation[]) => Operation[]) => operations.setState(change, true);
  let lastId = 0;

  /** Never rejects. */
  async function run(job: Job): Promise<Outcome> {
    const id = ++lastId;
    const ofSession = session.signal();
    const own = new AbortController();
    const { signal, release } = limit([own.signal, ofSession]);
    const show: Show = (change) => write((all) => all.map((one) => (one.id === id ? { ...one, ...change } : one)));
    const cancel = () => own.abort();
    signal.addEventListener('abort', () => write((all) => all.filter((one) => one.id !== id)));
    write((all) => [...all, { id, caption: job.caption, phase: job.phases[0], percent: 0, isResting: false, cancel }]);

    let hasLeft = false;
    const onProgress = (percent: number) => {
      hasLeft ||= percent === 100;
      show({ percent });
    };

    let outcome: Outcome = { how: 'sent' };
    try {
      const compressed = await compressAll(job.files, signal, show);
      await deliver(job, { compressed, signal, onProgress }, show);
    } catch (failure) {
      const isTooLate = own.signal.aborted && hasLeft && (await arrivesAnyway(job, ofSession));
      if (!isTooLate) outcome = { how: 'failed', failure };
    }
    cancel(); // takes it off the strip, and stops the other compressions where one has failed
    release();
    return ofSession.aborted ? { how: 'dropped' } : outcome;
  }

  return { operations, run };
}

async function compressAll(files: MediaFile[], signal: AbortSignal, show: Show): Promise<Sending['compressed']> {
  const fractions = files.map(() => 0);
  const copies = await Promise.all(
    files.map(async (file, index) => {
      const onProgress = (fraction: number) => {
        fractions[index] = fraction;
        show({ percent: Math.round((100 * fractions.reduce((sum, one) => sum + one)) / files.length) });
      };
      const copy = await compressMedia(file, { signal, onProgress });
      onProgress(1);
      return copy;
    }),
  );
  return (file) => copies[files.indexOf(file)] ?? file;
}

async function deliver({ phases, send, resends = 0, hasArrived }: Job, sending: Sending, show: Show) {
  const { signal } = sending;
  for (let resent = 0; ; resent++) {
    show({ phase: phases[1], percent: 0 });
    try {
      return await send(sending);
    } catch (failure) {
      // After a time-out, or the page of a server between, the back end may still be at work on it.
      const mayResend = isOffline(failure) && resent < resends;
      if (!isUnanswered(failure) || !(mayResend || hasArrived)) throw failure;
      show({ isResting: mayResend });
      await pause(REST_MS, signal);
      show({ isResting: false });
      if (hasArrived && (await retry(() => hasArrived(signal), { signal, delaysMs: ASKING_DELAYS_MS }))) return;
      if (!mayResend) throw failure;
    }
  }
}

/** A cancel can't call back what has left the phone. */
async function arrivesAnyway({ hasArrived }: Job, signal: AbortSignal) {
  if (!hasArrived) return false;
  return pause(REST_MS, signal)
    .then(() => hasArrived(signal))
    .catch(() => false);
}
