import { loadPages } from '@/core/api/pages';
import { newestCachedId, newestIdIn } from '@/core/cache/newestCachedId';
import type { CommentRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { normalizeText } from '@/core/text/normalizeText';
import type { OutboxJob } from '@/publishing/outbox';
import { fetchOpinionComment, isComment } from '../api';
import { type CommentDraft, type CommentTarget, durationOf, targetKey, textOf, topLevelIdOf } from './draft';

/** Returns whether a row is the comment that was sent. A new comment has a higher id than the baseline. */
function matcherOf({ com_type, edited }: CommentTarget, draft: CommentDraft, baseline: number) {
  const { file } = draft;
  const text = normalizeText(edited ? draft.text : textOf(draft));
  return (row: CommentRecord) => {
    if (!isComment(row) || normalizeText(row.com_text) !== text) return false;
    if (edited) return row.com_id === edited.com_id && (!file || row.attachment !== edited.attachment);
    return (
      row.com_id > baseline &&
      row.com_user === session.state().user.user_id &&
      row.com_type === com_type &&
      !!row.attachment === !!file && // both have a file, or neither
      // All voice notes have the same text.
      (!file?.isVoice || !row.attachement_duration || Number(row.attachement_duration) === durationOf(file))
    );
  };
}

/** Loads pages of comments, the newest first, until one contains the thread or a comment from before the baseline. */
async function findMatches(target: CommentTarget, draft: CommentDraft, baseline: number) {
  const threadId = target.edited ? target.edited.com_parent : topLevelIdOf(target);
  const matches = matcherOf(target, draft, baseline);
  const inThread = (rows: CommentRecord[]) =>
    threadId ? (rows.find(({ com_id }) => com_id === threadId)?.subcomments ?? []) : rows;
  const rows = await loadPages(
    (page) => fetchOpinionComment(target.opinion.sond_id, page),
    (latest) => latest.some(({ com_id }) => (threadId ? com_id === threadId : com_id <= baseline)),
  );
  return inThread(rows).filter(matches);
}

/**
 * How the outbox finds a comment on the server. New comments on an opinion are sent one at a time, in the order in
 * which they were written, and so are the edits of one comment.
 */
export function commentLookup(
  target: CommentTarget,
  draft: CommentDraft,
): Omit<OutboxJob<object>, 'caption' | 'phases' | 'send'> {
  const { opinion, edited } = target;
  const { sond_id } = opinion;
  return {
    name: `comment ${targetKey(target)} ${normalizeText(textOf(draft))}`,
    queue: edited ? targetKey(target) : `comment ${sond_id}`,
    loadBaseline: async () => edited?.com_id ?? newestIdIn(await fetchOpinionComment(sond_id, 1), 'com_id'),
    cachedBaseline: () => edited?.com_id ?? newestCachedId('com_id', ({ com_sond }) => Number(com_sond) === sond_id),
    findSince: async (baseline) => (await findMatches(target, draft, Number(baseline))).map(({ com_id }) => com_id),
  };
}
