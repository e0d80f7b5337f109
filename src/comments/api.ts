import { infiniteQueryOptions } from '@tanstack/react-query';
import { call, type CallOptions } from '@/core/api/call';
import { isId } from '@/core/api/checks';
import { fromPageOne, loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { opinionKeys } from '@/core/cache/keys';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';

export const isComment = (row: CommentRecord | null) => isId(row?.com_id);

export const fetchOpinionComment = (sond_id: number, page: number, options?: CallOptions) =>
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

export type OpinionChanged = { opinion?: OpinionRecord };

export const deleteComment = (com_id: number) =>
  call<OpinionChanged>(`api/comments/${segment(com_id)}`, { method: 'DELETE' });
