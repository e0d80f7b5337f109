import { infiniteQueryOptions } from '@tanstack/react-query';
import { call, type CallOptions } from '@/core/api/call';
import { isId, rowsOf } from '@/core/api/checks';
import { fromPageOne, loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { opinionKeys } from '@/core/cache/keys';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';

export const isComment = (row: CommentRecord | null) => isId(row?.com_id);

export const fetchOpinionComment = (sond_id: number, page: number, options: CallOptions) =>
  loadPage<CommentRecord>(`api/opinions/paginated_comments/${segment(sond_id)}`, 'datas', page, {
    ...options,
    isWhole: isComment,
  });

/** The comments of an opinion, page by page. */
export const commentsQuery = (sond_id: number) =>
  infiniteQueryOptions({
    queryKey: opinionKeys.comments(sond_id),
    queryFn: ({ pageParam, signal }) => fetchOpinionComment(sond_id, pageParam, { signal }),
    ...fromPageOne,
  });

/** All of them at once. */
export async function fetchAllComments(sond_id: number): Promise<CommentRecord[] | undefined> {
  const path = `api/opinions/allcomments/${segment(sond_id)}`;
  const { comments } = await call<{ comments?: CommentRecord[] }>(path, { bare: true });
  return comments && rowsOf(comments, isComment);
}

export type OpinionChanged = { opinion?: OpinionRecord };

/** A like without a type. */
export const likeComment = ({ com_sond, com_id }: CommentRecord) =>
  call<OpinionChanged>('api/soutiens', {
    method: 'POST',
    body: { sout_opinion: Number(com_sond), sout_comment: com_id },
  });

export const deleteComment = (com_id: number) =>
  call<OpinionChanged>(`api/comments/${segment(com_id)}`, { method: 'DELETE' });
