import { loadPages } from '@/core/api/pages';
import { newestCachedId, newestIn } from '@/core/cache/newestCachedId';
import type { CommentRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { normalizeText } from '@/core/text/normalizeText';
import type { Job } from '@/publishing/outbox';
import { fetchOpinionComment, isComment } from '../api';
import { type CommentDraft, durationOf, targetKey, type CommentTarget, textOf, topLevelIdOf } from './draft';

/** How the back end would have it. All that was there before it left has an id up to `since`. */
function looksOf({ com_type, edited }: CommentTarget, draft: CommentDraft, since: number) {
  const { file } = draft;
  const words = normalizeText(edited ? draft.text : textOf(draft));
  return (row: CommentRecord) => {
    if (!isComment(row) || normalizeText(row.com_text) !== words) return false;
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
async function find(target: CommentTarget, draft: CommentDraft, since: number) {
  const thread = target.edited ? target.edited.com_parent : topLevelIdOf(target);
  const isIt = looksOf(target, draft, since);
  const inThread = (rows: CommentRecord[]) =>
    thread ? (rows.find(({ com_id }) => com_id === thread)?.subcomments ?? []) : rows;
  const rows = await loadPages(
    (page) => fetchOpinionComment(target.opinion.sond_id, page),
    (latest) => latest.some(({ com_id }) => (thread ? com_id === thread : com_id <= since)),
  );
  return inThread(rows).filter(isIt);
}

/**
 * New comments on one opinion leave one at a time, in the order written, and are found by what they hold. The edits of
 * one comment have a line of their own.
 */
export function commentLookup(
  target: CommentTarget,
  draft: CommentDraft,
): Omit<Job<object>, 'caption' | 'phases' | 'send'> {
  const { opinion, edited } = target;
  const { sond_id } = opinion;
  return {
    name: `comment ${targetKey(target)} ${normalizeText(textOf(draft))}`,
    line: edited ? targetKey(target) : `comment ${sond_id}`,
    loadBaseline: async () => edited?.com_id ?? newestIn(await fetchOpinionComment(sond_id, 1), 'com_id'),
    cachedBaseline: () => edited?.com_id ?? newestCachedId('com_id', ({ com_sond }) => Number(com_sond) === sond_id),
    findSince: async (mark) => (await find(target, draft, Number(mark))).map(({ com_id }) => com_id),
  };
}
