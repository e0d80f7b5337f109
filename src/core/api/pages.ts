import type { PageEnvelope, PageResult } from '../records/page';
import { ApiFailure } from './ApiFailure';
import { call, type CallOptions } from './call';

/** The page that a paginator's address leads to; null = none. */
export function getPageNumberFromUrl(url: string | null | undefined): number | null {
  const digits = /page=(\d+)/.exec(url ?? '')?.[1];
  return digits ? Number(digits) : null;
}

/** The one form of a page in the cache. */
export function pageResult<Row>(envelope: PageEnvelope<Row> | null | undefined): PageResult<Row> {
  if (!Array.isArray(envelope?.data)) throw new ApiFailure('unreadable', 'Answer without rows');
  return {
    data: envelope.data,
    nextPage: getPageNumberFromUrl(envelope.next_page_url),
    prevPage: getPageNumberFromUrl(envelope.prev_page_url),
  };
}

/**
 * One page of a list. `key` names the envelope in the answer, null = the answer is the envelope.
 *
 *     useInfiniteQuery({
 *       queryKey: bookmarkKeys.bookmarks(me),
 *       queryFn: ({ pageParam, signal }) => loadPage<OpinionRecord>('api/opinions/bookmarks', 'data', pageParam, { signal }),
 *       ...fromPageOne,
 *     })
 */
export async function loadPage<Row>(
  path: string,
  key: string | null,
  page: number,
  options?: CallOptions,
): Promise<PageResult<Row>> {
  const answer = await call<Record<string, PageEnvelope<Row>>>(
    `${path}${path.includes('?') ? '&' : '?'}page=${page}`,
    { ...options, bare: true }, // some lists have no `success`: the rows vouch for the answer
  );
  return pageResult(key === null ? (answer as unknown as PageEnvelope<Row>) : answer[key]);
}

/** How every paged list goes on: from page 1 until the back end names no further one. */
export const fromPageOne = {
  initialPageParam: 1,
  getNextPageParam: (last: PageResult<unknown>) => last.nextPage,
  getPreviousPageParam: (first: PageResult<unknown>) => first.prevPage,
};
