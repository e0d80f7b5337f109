import { isGoneOrForbidden } from '../api/ApiFailure';
import { gone } from '../api/goneCheck';
import { loadPage, loadPages } from '../api/pages';
import { segment } from '../api/segment';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { tellGone } from '../ui/showFailure';
import { opinionKeys } from './keys';
import { fetchOpinionDetail, opinionQuery } from './opinionQuery';
import { queryClient } from './queryClient';
import { removeDeletedComment } from './removeOpinion';
import { findRecord } from './rewriteRecords';
import { createOptimisticUpdater } from './optimisticUpdater';

/**
 * Shows a change at once wherever the opinion stands, sends it, and puts the back end's record in its place.
 *
 *     export const react = (opinion: OpinionRecord, type: ReactionType | null) =>
 *       changeOpinion(opinion, {
 *         what: 'reaction',
 *         guess: (row) => withReaction(row, type),
 *         send: (row) => (type ? storeReaction(row.sond_id, type) : deleteReaction(row.soutiens[0]!.sout_id)),
 *       });
 *
 *     // in the button
 *     onPress={() => react(opinion, isLiked ? null : 'LIKE')}
 *
 * The caller patches no list, marks nothing stale and takes nothing back.
 */
export const changeOpinion = createOptimisticUpdater<OpinionRecord>({
  idField: 'sond_id',
  load: ({ sond_id }) => fetchOpinionDetail(sond_id),
  onGone: tellGone,
});

/** Brings an opinion's comments, and their counters into the feeds. */
export function reloadComments(sond_id: number) {
  void queryClient.invalidateQueries({ queryKey: opinionKeys.detail(sond_id) });
  void queryClient.prefetchQuery(opinionQuery(sond_id)); // also without an open detail
}

/** No call tells one comment alone: it is looked for page by page. One that has gone goes from every list. */
export async function fetchComment(sought: CommentRecord) {
  const path = `api/opinions/paginated_comments/${segment(sought.com_sond)}`;
  const find = (rows: CommentRecord[]) => findRecord(rows, (record) => record.com_id === sought.com_id);
  const rows = await loadPages<CommentRecord>(
    (page) => loadPage(path, 'datas', page),
    (latest) => !!find(latest),
  ).catch((failure: unknown) => (isGoneOrForbidden(failure) ? [] : Promise.reject(failure)));
  const comment = find(rows);
  if (comment) return comment;
  removeDeletedComment(sought);
  reloadComments(Number(sought.com_sond));
  throw gone();
}

/** As `changeOpinion`, for a comment or a reply. */
export const changeComment = createOptimisticUpdater<CommentRecord>({
  idField: 'com_id',
  load: fetchComment,
  onGone: tellGone,
});
