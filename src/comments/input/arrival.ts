import { queryClient } from '@/core/cache/queryClient';
import { findRecord } from '@/core/cache/rewriteRecords';
import type { CommentRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { fetchOpinionComment, isComment } from '../api';
import { type Draft, durationOf, type Target, textOf, threadOf } from './draft';

/** Ids grow: a comment that is sent now will have a higher one than this. */
export function newestKnown(sond_id: number): number {
  let newest = 0;
  for (const { state } of queryClient.getQueryCache().getAll()) {
    findRecord(state.data, ({ com_sond, com_id }) => {
      if (Number(com_sond) === sond_id) newest = Math.max(newest, Number(com_id) || 0);
      return false;
    });
  }
  return newest;
}

/** A form changes line ends, and the back end trims. */
const plain = (text: string | null) => (text ?? '').replace(/\s+/g, ' ').trim();

/** Looks in the comment pages for one whose answer was lost, among the ids above `since`. Rejects where it can't. */
export async function hasArrived(target: Target, draft: Draft, since: number, signal: AbortSignal): Promise<boolean> {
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
    if (rows?.some(isIt)) return true;
    // The newest stand first.
    const isPast = thread ? !!rows : data.some(({ com_id }) => com_id <= since);
    if (isPast || !nextPage || nextPage <= page) return false;
  }
}
