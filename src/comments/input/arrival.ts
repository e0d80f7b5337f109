import { queryClient } from '@/core/cache/queryClient';
import { findRecord } from '@/core/cache/rewriteRecords';
import type { CommentRecord } from '@/core/records/opinions';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import type { Job } from '@/publishing/outbox';
import { fetchOpinionComment, isComment } from '../api';
import { type Draft, durationOf, placeOf, type Target, textOf, threadOf } from './draft';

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

/** Looks in the comment pages for one that is newer than `since`. */
async function find(
  target: Target,
  draft: Draft,
  since: number,
  signal: AbortSignal,
): Promise<CommentRecord | undefined> {
  const { file } = draft;
  const thread = threadOf(target);
  const isIt = (row: CommentRecord) =>
    isComment(row) &&
    row.com_id > since &&
    row.com_user === session.state().user.user_id &&
    row.com_type === target.com_type &&
    plain(row.com_text) === plain(textOf(draft)) &&
    !row.attachment === !file &&
    // All voice notes have the same words.
    (!file?.isVoice || !row.attachement_duration || Number(row.attachement_duration) === durationOf(file));

  for (let page = 1; ; page++) {
    const { data, nextPage } = await fetchOpinionComment(target.opinion.sond_id, page, { signal });
    const rows = thread ? data.find(({ com_id }) => com_id === thread)?.subcomments : data;
    const found = rows?.find(isIt);
    // The newest stand first.
    const isPast = thread ? !!rows : data.some(({ com_id }) => com_id <= since);
    if (found || isPast || !nextPage || nextPage <= page) return found;
  }
}

/**
 * New comments on one opinion leave one at a time, in the order written, and are found by what they hold. The edits of
 * one comment have a line of their own; an edit that is sent twice does no harm.
 */
export function arrivalOf(target: Target, draft: Draft): Pick<Job<object>, 'line' | 'before' | 'hasArrived'> {
  const { sond_id } = target.opinion;
  if (target.edited) return { line: placeOf(target), before: async () => 0, hasArrived: async () => false };
  return {
    line: `comment ${sond_id}`,
    before: (signal) => newestBefore(sond_id, signal),
    async hasArrived(before, signal) {
      const found = await find(target, draft, Number(before), signal);
      learn(sond_id, found);
      return !!found;
    },
  };
}
