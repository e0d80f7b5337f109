import { isGone } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { fetchComment, reloadComments } from '@/core/cache/optimistic';
import { patchOpinion } from '@/core/cache/patchers';
import { removeDeletedComment } from '@/core/cache/removeOpinion';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { deleteComment } from './api';

const CHANGED = ['comments_count', 'suggestions_count', 'comments', 'suggestions', 'last_comment'];

/** The rest of an answer may be older than a reaction made meanwhile. */
const aboutComments = (opinion: Partial<OpinionRecord> | undefined) =>
  Object.fromEntries(Object.entries(opinion ?? {}).filter(([field]) => CHANGED.includes(field)));

/** Deletes a comment and takes it out of every list. Gives the answer's opinion; rejects where it may still be there. */
export async function removeComment(comment: CommentRecord): Promise<OpinionRecord | undefined> {
  const sond_id = Number(comment.com_sond);
  const signal = session.signal();
  try {
    const answer = await sendIdempotent(
      () => deleteComment(comment.com_id),
      () => isGone(fetchComment(comment)),
      { checkOnRefusal: true },
    );
    const opinion = answer === true ? undefined : answer.opinion;
    patchOpinion({ sond_id, ...aboutComments(opinion) });
    removeDeletedComment(comment);
    return opinion;
  } finally {
    if (!signal.aborted) reloadComments(sond_id);
  }
}
