import { createStore } from 'zustand/vanilla';
import { ApiFailure } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import type { UploadOptions } from '@/core/api/upload';
import { opinionKeys } from '@/core/cache/keys';
import { updateComment, updateOpinion } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { editComment, storeComment } from './api';
import { type Draft, placeOf, type Target, textOf } from './draft';

export type Send = { id: number; target: Target; draft: Draft };

type Outbox = {
  /** By place. */
  drafts: Record<string, Draft | undefined>;
  running: Send[];
  /** By the id of a running send. */
  percents: Record<number, number>;
  /** One whose draft went back into its field holds that very draft. */
  failed: Send[];
};

/** What is written and on its way. It stands outside the inputs, which their lists take away at any time. */
export const outbox = perSession(() =>
  createStore<Outbox>(() => ({ drafts: {}, running: [], percents: {}, failed: [] })),
);

/** Changing a draft that came back from a failure makes it a new one. */
export function setDraft(place: string, draft: Draft | undefined) {
  outbox().setState(({ drafts, failed }) => ({
    drafts: { ...drafts, [place]: draft },
    failed: failed.filter((send) => send.draft !== drafts[place]),
  }));
}

export const forget = (send: Send) =>
  outbox().setState(({ failed }) => ({ failed: failed.filter((other) => other !== send) }));

const pick = <Row extends object, Field extends keyof Row>(row: Row, fields: Field[]) =>
  Object.fromEntries(fields.filter((field) => field in row).map((field) => [field, row[field]])) as Pick<Row, Field>;

/** Writes back only what the call changes: the rest of its answer may be older than a reaction made meanwhile. */
async function deliver({ target, draft }: Send, options: UploadOptions) {
  const { edited, opinion } = target;
  if (edited) {
    const { comment } = await editComment(target, edited, draft, options);
    target.onAnswer?.({ comment }, draft.text);
    if (!comment) return;
    const text = pick(comment, ['com_text', 'com_modified', 'com_date_updated']);
    const file = pick(comment, ['attachment', 'attachement_type', 'attachement_duration', 'attachement_filename']);
    updateComment({ com_id: edited.com_id, ...text, ...file });
    return;
  }
  const answer = await storeComment(target, session.state().user.user_id, draft, options);
  target.onAnswer?.(answer, textOf(draft));
  if (!answer.opinion) return;
  const changed = pick(answer.opinion, [
    'comments_count',
    'suggestions_count',
    'comments',
    'suggestions',
    'last_comment',
  ]);
  updateOpinion({ sond_id: opinion.sond_id, ...changed });
}

let lastId = 0;

/** Takes the draft out of its field and sends it. After a failure it is back there, unless something new is written. */
export async function sendComment(target: Target, draft: Draft): Promise<{ failed?: Send; isSent: boolean }> {
  const store = outbox();
  const signal = session.signal();
  const place = placeOf(target);
  const send = { id: ++lastId, target, draft };
  if (store.getState().running.some((other) => other.draft === draft)) return { isSent: false };
  if (store.getState().drafts[place] === draft) setDraft(place, undefined);
  store.setState(({ running, failed }) => ({
    running: [...running, send],
    failed: failed.filter((other) => other.draft !== draft),
  }));

  let hasLeft = false;
  function onProgress(percent: number) {
    hasLeft ||= percent === 100;
    store.setState(({ percents }) => ({ percents: { ...percents, [send.id]: percent } }));
  }
  // A form that has left whole may have been stored though no answer came: sent again, it would stand there twice.
  const unless = (failure: unknown) =>
    !(failure instanceof ApiFailure && failure.kind === 'offline') || (hasLeft && !target.edited);

  try {
    await retry(() => deliver(send, { signal, onProgress }), { delaysMs: [1000, 1000, 1000], unless });
    return { isSent: true };
  } catch {
    if (signal.aborted) return { isSent: false };
    store.setState(({ drafts, failed }) => ({
      drafts: drafts[place]?.text || drafts[place]?.file ? drafts : { ...drafts, [place]: draft },
      failed: [...failed, send],
    }));
    return { isSent: false, failed: send };
  } finally {
    store.setState(({ running }) => ({ running: running.filter((other) => other !== send) }));
    // The comments' key lies beneath the detail's.
    if (!signal.aborted) void queryClient.invalidateQueries({ queryKey: opinionKeys.detail(target.opinion.sond_id) });
  }
}
