import { type InfiniteData, infiniteQueryOptions } from '@tanstack/react-query';
import { call, type CallOptions } from '@/core/api/call';
import { isId } from '@/core/api/checks';
import { pagingOptions, loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { opinionKeys } from '@/core/cache/keys';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import type { PageResult } from '@/core/records/page';

export const isComment = (row: CommentRecord | null) => isId(row?.com_id);

export const fetchOpinionComment = (sond_id: number, page: number, options?: CallOptions) =>
  loadPage<CommentRecord>(`api/opinions/paginated_comments/${segment(sond_id)}`, 'datas', page, {
    ...options,
    isValid: isComment,
  });

/** A comment with its replies behind it, the newest first. Broken ones must not take all comments with them. */
export function withReplies(comment: CommentRecord) {
  const replies = Array.isArray(comment.subcomments) ? comment.subcomments.filter(isComment) : [];
  return [comment, ...replies.sort((one, other) => other.com_id - one.com_id)];
}

/**
 * Each reply is a row of the list: a single one of hundreds would hold up the phone. No `select` of the query: that would
 * copy, and have drawn anew, all rows beneath a new one.
 */
export const flattenReplies = ({ pages, ...rest }: InfiniteData<PageResult<CommentRecord>, number>) => ({
  ...rest,
  pages: pages.map((page) => ({ ...page, data: page.data.flatMap(withReplies) })),
});

/** The comments of an opinion, page by page. */
export const commentsQuery = (sond_id: number) =>
  infiniteQueryOptions({
    queryKey: opinionKeys.comments(sond_id),
    queryFn: ({ pageParam, signal }) => fetchOpinionComment(sond_id, pageParam, { signal }),
    ...pagingOptions,
  });

export type OpinionChanged = { opinion?: OpinionRecord };

export const deleteComment = (com_id: number) =>
  call<OpinionChanged>(`api/comments/${segment(com_id)}`, { method: 'DELETE' });
