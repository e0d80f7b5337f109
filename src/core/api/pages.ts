import type { PageEnvelope, PageResult } from '../records/page';
import { call, type CallOptions } from './call';
import { checked, rowsOf } from './checks';
import { isRecord } from '../storage/stored';

/** The page that a paginator's address leads to; null = none. */
export function getPageNumberFromUrl(url: string | null | undefined): number | null {
  const digits = /page=(\d+)/.exec(url ?? '')?.[1];
  return digits ? Number(digits) : null;
}

/** The one form of a page in the cache. */
export function pageResult<Row>(
  envelope: PageEnvelope<Row> | undefined,
  isWhole?: (row: Row) => boolean,
): PageResult<Row> {
  const { data, next_page_url, prev_page_url } = checked(envelope, isRecord);
  return {
    data: rowsOf(data, isWhole),
    nextPage: getPageNumberFromUrl(next_page_url),
    prevPage: getPageNumberFromUrl(prev_page_url),
  };
}

/**
 * One page of a list. `key` names the envelope in the answer, null = the answer is the envelope. A row that is no
 * record, or fails `isWhole`, is left out.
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
  { isWhole, ...options }: CallOptions & { isWhole?: (row: Row) => boolean } = {},
): Promise<PageResult<Row>> {
  const answer = await call<Record<string, PageEnvelope<Row>>>(
    `${path}${path.includes('?') ? '&' : '?'}page=${page}`,
    { ...options, bare: true }, // some lists have no `success`: the rows vouch for the answer
  );
  return pageResult(key === null ? (answer as unknown as PageEnvelope<Row>) : answer[key], isWhole);
}

/** How every paged list goes on: from page 1 until the back end names no further one. */
export const fromPageOne = {
  initialPageParam: 1,
  getNextPageParam: ({ nextPage }: PageResult<unknown>, _pages: unknown, page: unknown) =>
    nextPage !== null && nextPage > Number(page) ? nextPage : null,
  getPreviousPageParam: (first: PageResult<unknown>) => first.prevPage,
};

/** Looks through a list from its first page on, as far as it goes. */
export async function findInPages<Row>(
  load: (page: number) => Promise<PageResult<Row>>,
  isIt: (row: Row) => boolean,
): Promise<Row | undefined> {
  for (let page = 1; ; page++) {
    const { data, nextPage } = await load(page);
    const found = data.find(isIt);
    if (found || (nextPage ?? 0) <= page) return found;
  }
}
