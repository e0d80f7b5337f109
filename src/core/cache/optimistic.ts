import { ApiFailure, isNotThere } from '../api/ApiFailure';
import { loadPage, loadPages } from '../api/pages';
import { segment } from '../api/segment';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { fetchOpinionDetail } from './opinionQuery';
import { removeDeletedOpinion } from './removeOpinion';
import { findRecord } from './rewriteRecords';
import { roadFor } from './road';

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
export const changeOpinion = roadFor<OpinionRecord>({
  idField: 'sond_id',
  load: ({ sond_id }) =>
    fetchOpinionDetail(sond_id).catch((failure: unknown) => {
      if (isNotThere(failure)) removeDeletedOpinion(sond_id); // else its card would swallow every tap
      throw failure;
    }),
});

/** No call tells one comment alone: it is looked for page by page. Refused where it is gone. */
export async function fetchComment({ com_id, com_sond }: CommentRecord) {
  const path = `api/opinions/paginated_comments/${segment(com_sond)}`;
  const find = (rows: CommentRecord[]) => findRecord(rows, (record) => record.com_id === com_id);
  const comment = find(
    await loadPages(
      (page) => loadPage(path, 'datas', page),
      (rows) => !!find(rows),
    ),
  );
  if (!comment) throw new ApiFailure('refused', 'The comment is gone');
  return comment;
}

/** As `changeOpinion`, for a comment or a reply. */
export const changeComment = roadFor<CommentRecord>({ idField: 'com_id', load: fetchComment });
