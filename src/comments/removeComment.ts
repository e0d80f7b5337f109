import { isGone } from '@/core/api/look';
import { once } from '@/core/api/once';
import { opinionKeys } from '@/core/cache/keys';
import { opinionQuery } from '@/core/cache/opinionQuery';
import { fetchComment } from '@/core/cache/optimistic';
import { patchOpinion } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import { type Fields, rewriteEverywhere } from '@/core/cache/rewriteRecords';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { deleteComment } from './api';

/** Takes it out wherever it stands; the comment that it answered has a reply less. */
function takeOut({ com_id, com_parent }: CommentRecord) {
  const isMeant = (record: Fields) => 'com_sond' in record && [com_id, com_parent].includes(record.com_id as number);
  function rewrite(record: Fields) {
    if (record.com_id === com_id) return null;
    const { subcomments, subcomments_count } = record as CommentRecord;
    if (!subcomments?.some((reply) => reply?.com_id === com_id)) return record;
    return {
      ...record,
      subcomments: subcomments.filter((reply) => reply?.com_id !== com_id),
      subcomments_count: Math.max(0, subcomments_count - 1),
    };
  }
  rewriteEverywhere(isMeant, rewrite);
}

const CHANGED = ['comments_count', 'suggestions_count', 'comments', 'suggestions', 'last_comment'];

/** The rest of an answer may be older than a reaction made meanwhile. */
const aboutComments = (opinion: Partial<OpinionRecord> | undefined) =>
  Object.fromEntries(Object.entries(opinion ?? {}).filter(([field]) => CHANGED.includes(field)));

/** Deletes a comment and takes it out of every list. Gives the answer's opinion; rejects where it may still be there. */
export async function removeComment(comment: CommentRecord): Promise<OpinionRecord | undefined> {
  const sond_id = Number(comment.com_sond);
  const signal = session.signal();
  try {
    const answer = await once(
      () => deleteComment(comment.com_id),
      () => isGone(fetchComment(comment)),
      { mayBeSo: true },
    );
    const opinion = answer === true ? undefined : answer.opinion;
    patchOpinion({ sond_id, ...aboutComments(opinion) });
    takeOut(comment);
    return opinion;
  } finally {
    if (!signal.aborted) {
      void queryClient.invalidateQueries({ queryKey: opinionKeys.detail(sond_id) });
      // Also without an open detail: this load brings the counters into the feeds where no answer has.
      void queryClient.prefetchQuery(opinionQuery(sond_id));
    }
  }
}
