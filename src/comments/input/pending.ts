import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { commentStore, type RunningSubmission } from './commentStore';
import { durationOf, textOf } from './draft';

/** A comment that isn't on the server yet. It offers no actions. */
export const isPending = (comment: Pick<CommentRecord, 'com_id'>) => comment.com_id < 0;

/** A new comment, as lists show it until the server's record replaces it. */
type PendingComment = CommentRecord & { com_parent: 0 };

function createPendingComment({ id, target, draft }: RunningSubmission): PendingComment {
  const { user } = session.state();
  const { file, choices = [] } = draft;
  const now = new Date().toISOString();
  const options = choices
    .filter((choice) => choice.trim())
    .map((opt_libelle, index) => ({ opt_id: -index - 1, opt_libelle, votes_count: 0 }));
  return {
    com_id: -id,
    com_user: user.user_id,
    com_sond: target.opinion.sond_id,
    com_type: target.com_type,
    com_text: textOf(draft),
    com_parent: 0,
    com_date_created: now,
    com_date_updated: now,
    com_deleted_at: null,
    com_deleted_ip: null,
    com_modified: 0,
    com_mute: 0,
    com_like_count: 0,
    com_love_count: 0,
    com_haha_count: 0,
    com_wow_count: 0,
    com_sad_count: 0,
    com_angry_count: 0,
    com_bravo_count: 0,
    com_fear_count: 0,
    com_prayer_count: 0,
    soutiens_count: 0,
    soutiens: [],
    subcomments_count: 0,
    subcomments: [],
    options: options as CommentRecord['options'],
    votes_count: 0,
    get_user_vote: [],
    user: user as unknown as CommentRecord['user'],
    attachment: file?.uri ?? null,
    attachement_type: file && file.kind !== 'document' ? file.kind : null,
    attachement_duration: (file && durationOf(file)) ?? null,
    attachement_filename: file?.name ?? null,
  };
}

function withSubmission(opinion: OpinionRecord, submission: RunningSubmission): OpinionRecord {
  const { edited, com_type } = submission.target;
  const last = opinion.last_comment;
  if (edited && last?.com_id === edited.com_id)
    return { ...opinion, last_comment: { ...last, com_text: submission.draft.text } };
  if (edited) return opinion;
  const row = createPendingComment(submission);
  const [list, count] =
    com_type === 's' ? (['suggestions', 'suggestions_count'] as const) : (['comments', 'comments_count'] as const);
  return {
    ...opinion,
    [list]: [...(opinion[list] ?? []), row],
    [count]: Number(opinion[count] ?? 0) + 1,
    last_comment: row,
  };
}

/**
 * Adds the comments that are being sent. This happens only when the opinion is rendered: the cache has server data
 * only.
 */
export function useWithPending(opinion: OpinionRecord): OpinionRecord {
  const submissions = useStore(
    commentStore(),
    useShallow(({ running }) =>
      running.filter(({ target, isOptimistic }) => target.opinion.sond_id === opinion.sond_id && isOptimistic),
    ),
  );
  return submissions.reduce(withSubmission, opinion);
}
