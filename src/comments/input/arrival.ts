import { loadPages } from '@/core/api/pages';
import { queryClient } from '@/core/cache/queryClient';
import { findRecord } from '@/core/cache/rewriteRecords';
import type { CommentRecord } from '@/core/records/opinions';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import type { Job } from '@/publishing/outbox';
import { fetchOpinionComment, isComment } from '../api';
import { type CommentDraft, durationOf, targetKey, type Target, textOf, threadOf } from './draft';

function newestIn(value: unknown, sond_id: number): number {
  let newest = 0;
  findRecord(value, ({ com_sond, com_id }) => {
    if (Number(com_sond) === sond_id) newest = Math.max(newest, Number(com_id) || 0);
    return false;
  });
  return newest;
}

/** The newest comment that was heard of, by opinion. */
const heardOf = perSession(() => new Map<number, number>());

export const learn = (sond_id: number, answer: unknown) =>
  heardOf().set(sond_id, Math.max(heardOf().get(sond_id) ?? 0, newestIn(answer, sond_id)));

/** Ids grow: a comment that is sent now will have a higher one than this. */
async function newestBefore(sond_id: number, signal: AbortSignal): Promise<number> {
  const cached = queryClient.getQueryCache().getAll();
  const known = Math.max(heardOf().get(sond_id) ?? 0, ...cached.map(({ state }) => newestIn(state.data, sond_id)));
  return known || newestIn(await fetchOpinionComment(sond_id, 1, { signal }), sond_id);
}

/** A form changes line ends, and the back end trims. */
const plain = (text: string | null) => (text ?? '').replace(/\s+/g, ' ').trim();

/** How the back end would have it. All that was there before it left has an id up to `since`. */
function looksOf({ com_type, edited }: Target, draft: CommentDraft, since: number) {
  const { file } = draft;
  const words = plain(edited ? draft.text : textOf(draft));
  return (row: CommentRecord) => {
    if (!isComment(row) || plain(row.com_text) !== words) return false;
    if (edited) return row.com_id === edited.com_id && (!file || row.attachment !== edited.attachment);
    return (
      row.com_id > since &&
      row.com_user === session.state().user.user_id &&
      row.com_type === com_type &&
      !row.attachment === !file &&
      // All voice notes have the same words.
      (!file?.isVoice || !row.attachement_duration || Number(row.attachement_duration) === durationOf(file))
    );
  };
}

/** Looks for it in the comment pages, whose newest stand first. */
async function find(target: Target, draft: CommentDraft, since: number, signal: AbortSignal) {
  const thread = target.edited ? target.edited.com_parent : threadOf(target);
  const isIt = looksOf(target, draft, since);
  const inThread = (rows: CommentRecord[]) =>
    thread ? rows.find(({ com_id }) => com_id === thread)?.subcomments : rows;
  const rows = await loadPages(
    (page) => fetchOpinionComment(target.opinion.sond_id, page, { signal }),
    (latest) => (thread ? !!inThread(latest) : latest.some((row) => isIt(row) || row.com_id <= since)),
  );
  return inThread(rows)?.find(isIt);
}

/**
 * New comments on one opinion leave one at a time, in the order written, and are found by what they hold. The edits of
 * one comment have a line of their own.
 */
export function arrivalOf(target: Target, draft: CommentDraft): Pick<Job<object>, 'line' | 'before' | 'hasArrived'> {
  const { opinion, edited } = target;
  const { sond_id } = opinion;
  return {
    line: edited ? targetKey(target) : `comment ${sond_id}`,
    before: async (signal) => edited?.com_id ?? newestBefore(sond_id, signal),
    async hasArrived(before, signal) {
      const found = await find(target, draft, Number(before), signal);
      learn(sond_id, found);
      return !!found;
    },
  };
}
