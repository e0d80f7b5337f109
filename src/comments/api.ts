import { infiniteQueryOptions } from '@tanstack/react-query';
import { isId } from '@/core/api/checks';
import { fromPageOne, loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { opinionKeys } from '@/core/cache/keys';
import type { CommentRecord } from '@/core/records/opinions';

const fetchOpinionComment = (sond_id: number, page: number, signal: AbortSignal) =>
  loadPage<CommentRecord>(`api/opinions/paginated_comments/${segment(sond_id)}`, 'datas', page, {
    signal,
    timeoutMs: 2000,
    isWhole: (comment) => isId(comment.com_id),
  });

/** The comments of an opinion, page by page. */
export const commentsQuery = (sond_id: number) =>
  infiniteQueryOptions({
    queryKey: opinionKeys.comments(sond_id),
    queryFn: ({ pageParam, signal }) => fetchOpinionComment(sond_id, pageParam, signal),
    ...fromPageOne,
  });
