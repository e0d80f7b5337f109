import { notifyManager } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
import { ApiFailure, type FailureKind, isFinal } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import { opinionKeys } from '@/core/cache/keys';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import { updateComment, updateOpinion } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import type { OpinionRecord } from '@/core/records/opinions';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { commentsQuery } from '../api';
import { editComment, storeComment } from './api';
import { hasArrived, newestKnown } from './arrival';
import { type Draft, isEmpty, placeOf, type SendAnswer, type Target, textOf } from './draft';

export type Send = {
  id: number;
  target: Target;
  draft: Draft;
  /** What its answer has changed in the opinion. */
  stored?: Partial<OpinionRecord>;
};

type Progress = {
  percent?: number;
  /** It has left its field, and is shown ahead of the answer. */
  isAhead?: boolean;
  /** A try has found no network; another follows. */
  isOffline?: boolean;
};

type Outbox = {
  /** By place. */
  drafts: Record<string, Draft | undefined>;
  running: Send[];
  /** By the id of a running send. */
  progress: Record<number, Progress | undefined>;
  /** One whose draft went back into its field holds that very draft. */
  failed: Send[];
};

/** What is written and on its way. It stands outside the inputs, which their lists take away at any time. */
export const outbox = perSession(() =>
  createStore<Outbox>(() => ({ drafts: {}, running: [], progress: {}, failed: [] })),
);

/** Changing a draft that came back from a failure makes it a new one. */
export function setDraft(place: string, draft: Draft | undefined) {
  outbox().setState(({ drafts, failed }) => ({
    drafts: { ...drafts, [place]: draft },
    failed: failed.filter((send) => send.draft !== drafts[place]),
  }));
}

/** Its input has gone. Words are kept, but an edit only while it has failed: else the next starts from the comment. */
export function leave(place: string, isEdit: boolean) {
  const { drafts, failed } = outbox().getState();
  const draft = drafts[place];
  if (!draft || failed.some((send) => send.draft === draft)) return;
  if (isEdit || isEmpty(draft)) setDraft(place, undefined);
}

export const forget = (send: Send) =>
  outbox().setState(({ failed }) => ({ failed: failed.filter((other) => other !== send) }));

const pick = <Row extends object, Field extends keyof Row>(row: Row, fields: Field[]) =>
  Object.fromEntries(fields.filter((field) => field in row).map((field) => [field, row[field]])) as Pick<Row, Field>;

type Options = { signal: AbortSignal; onProgress: (percent: number) => void };

/** Only what the call changes: the rest of its answer may be older than a reaction made meanwhile. */
function writeBack({ opinion: { sond_id }, edited }: Target, { opinion, comment }: SendAnswer): Send['stored'] {
  if (edited && comment) {
    const text = pick(comment, ['com_text', 'com_modified', 'com_date_updated']);
    const file = pick(comment, ['attachment', 'attachement_type', 'attachement_duration', 'attachement_filename']);
    updateComment({ com_id: edited.com_id, ...text, ...file });
  }
  if (edited || !opinion) return undefined;
  const stored = pick(opinion, ['comments_count', 'suggestions_count', 'comments', 'suggestions', 'last_comment']);
  updateOpinion({ sond_id, ...stored });
  return stored;
}

/** Drafts that may be stored though no answer said so, with the newest id that was known before they left. */
const inDoubt = new WeakMap<Draft, number>();

async function storeOnce({ target, draft }: Send, options: Options): Promise<SendAnswer> {
  const { sond_id } = target.opinion;
  const since = inDoubt.get(draft) ?? newestKnown(sond_id);
  if (inDoubt.has(draft) && (await hasArrived(target, draft, since, options.signal))) {
    return { opinion: await fetchOpinionDetail(sond_id) };
  }
  try {
    return await storeComment(target, session.state().user.user_id, draft, options);
  } catch (failure) {
    if (!isFinal(failure)) inDoubt.set(draft, since);
    throw failure;
  }
}

/** The last send of each line. */
const lines = perSession(() => new Map<string | number, Promise<unknown>>());

/** New comments on one opinion leave one at a time, in the order written; so do the edits of one comment. */
function inTurn(target: Target, work: () => Promise<void>) {
  const line = target.edited ? placeOf(target) : target.opinion.sond_id;
  const turn = (lines().get(line) ?? Promise.resolve()).then(work, work);
  lines().set(line, turn);
  return turn;
}

const failedAs = (failure: unknown, kind: FailureKind) => failure instanceof ApiFailure && failure.kind === kind;

/** An answer that comes sooner needs no pending row. */
const PENDING_AFTER_MS = 1000;
const RETRY_DELAYS_MS = [1000, 1000, 1000];

let lastId = 0;

type Outcome = { isSent: boolean; failed?: Send; isRefused?: boolean };

/**
 * The draft stays in its field until it is answered or shown ahead. After a failure it is back there. Neither touches
 * what was written anew meanwhile.
 */
export async function sendComment(target: Target, draft: Draft): Promise<Outcome> {
  const store = outbox();
  const signal = session.signal();
  const { opinion, edited, replyTo, isOnDetail } = target;
  const place = placeOf(target);
  const send = { id: ++lastId, target, draft };
  if (store.getState().running.some((other) => other.draft === draft)) return { isSent: false };
  store.setState(({ running, failed }) => ({
    running: [...running, send],
    failed: failed.filter((other) => other.draft !== draft),
  }));

  const tell = (news: Progress) =>
    store.setState(({ progress }) => ({ progress: { ...progress, [send.id]: { ...progress[send.id], ...news } } }));
  function clearField() {
    if (outbox().getState().drafts[place] === draft) setDraft(place, undefined);
  }
  function showAhead() {
    clearField();
    tell({ isAhead: true });
  }
  if (edited && !isOnDetail) showAhead();
  const timer = edited || replyTo || isOnDetail ? undefined : setTimeout(showAhead, PENDING_AFTER_MS);

  const end = () =>
    store.setState(({ running, progress: { [send.id]: _, ...progress } }) => ({
      running: running.filter(({ id }) => id !== send.id),
      progress,
    }));
  // The comments' key lies beneath the detail's.
  const reload = () => void queryClient.invalidateQueries({ queryKey: opinionKeys.detail(opinion.sond_id) });

  async function attempt() {
    // It may have waited for its turn beyond its session, and would leave with the next one's token.
    if (signal.aborted) throw new ApiFailure('aborted', 'Aborted');
    const options = { signal, onProgress: (percent: number) => tell({ percent, isOffline: false }) };
    try {
      return await (edited ? editComment(target, edited, draft, options) : storeOnce(send, options));
    } catch (failure) {
      tell({ percent: 0, isOffline: !edited && failedAs(failure, 'offline') });
      throw failure;
    }
  }

  async function deliver() {
    const unless = (failure: unknown) => !failedAs(failure, 'offline');
    const answer: SendAnswer = await retry(attempt, { delaysMs: RETRY_DELAYS_MS, unless });
    const stored = writeBack(target, answer);
    // Some lists hear of the cache a moment later: till then the answer stands in for the pending row.
    store.setState(({ running }) => ({ running: running.map((one) => (one === send ? { ...send, stored } : one)) }));
    notifyManager.schedule(end);
    target.onAnswer?.(answer, textOf(draft));
  }

  try {
    await inTurn(target, deliver);
    clearField();
    reload();
    if (!edited) void queryClient.prefetchInfiniteQuery(commentsQuery(opinion.sond_id));
    return { isSent: true };
  } catch (failure) {
    end();
    if (signal.aborted) return { isSent: false };
    store.setState(({ drafts, failed }) => ({
      drafts: isEmpty(drafts[place]) ? { ...drafts, [place]: draft } : drafts,
      failed: [...failed, send],
    }));
    reload();
    return { isSent: false, failed: send, isRefused: failedAs(failure, 'refused') };
  } finally {
    clearTimeout(timer);
  }
}
