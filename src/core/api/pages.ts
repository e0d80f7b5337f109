import type { PageEnvelope, PageResult } from '../records/page';
import { call, type CallOptions } from './call';
import { requireValid, isId, validRows } from './checks';
import { isRecord } from '../storage/stored';

/** The page that a paginator's address leads to; null = none. */
export function getPageNumberFromUrl(url: string | null | undefined): number | null {
  const digits = /page=(\d+)/.exec(url ?? '')?.[1];
  return digits ? Number(digits) : null;
}

/** What tells the rows of any list apart: the first of these that a row has. */
const ID_FIELDS = ['chat_messages_id', 'com_id', 'notif_id', 'transac_id', 'up_id', 'sond_id', 'ago_id', 'user_id'];

const idOf = (row: unknown) =>
  String(ID_FIELDS.map((field) => (row as Record<string, unknown> | null)?.[field]).find(isId) ?? JSON.stringify(row));

/** The one form of a page in the cache. */
export function pageResult<Row>(
  envelope: PageEnvelope<Row> | undefined,
  isWhole?: (row: Row) => boolean,
): PageResult<Row> {
  const { data, next_page_url, prev_page_url } = requireValid(envelope, isRecord);
  return {
    data: validRows(data, isWhole),
    sent: data.map(idOf).sort().join(),
    nextPage: getPageNumberFromUrl(next_page_url),
    prevPage: getPageNumberFromUrl(prev_page_url),
  };
}

type Envelopes<Row> = Record<string, PageEnvelope<Row>>;

/**
 * One page of a list. `key` names the envelope in the answer, null = the answer is the envelope. A row that is no
 * record, or fails `isWhole`, is left out.
 *
 *     useInfiniteQuery({
 *       queryKey: bookmarkKeys.bookmarks(me),
 *       queryFn: ({ pageParam, signal }) => loadPage<OpinionRecord>('api/opinions/bookmarks', 'data', pageParam, { signal }),
 *       ...pagingOptions,
 *     })
 */
export async function loadPage<Row>(
  path: string,
  key: string | null,
  page: number,
  { isWhole, ...options }: CallOptions & { isWhole?: (row: Row) => boolean } = {},
): Promise<PageResult<Row>> {
  const answer = await call<Envelopes<Row> & { data?: Envelopes<Row> }>(
    `${path}${path.includes('?') ? '&' : '?'}page=${page}`,
    { ...options, withoutSuccessFlag: true }, // some lists have no `success`: the rows vouch for the answer
  );
  // That of an agora's opinions may lie inside `data`.
  return pageResult(
    key === null ? (answer as unknown as PageEnvelope<Row>) : (answer[key] ?? answer.data?.[key]),
    isWhole,
  );
}

export type Page<Row> = Pick<PageResult<Row>, 'data' | 'nextPage' | 'sent'>;

const PAGES_IN_VAIN = 3;

/**
 * A back end may name a further page for ever: with the same rows each time, with none, or with those that it has in ever
 * another order. Rows that are merely known tell nothing: whatever comes in front pushes them into the next pages. But it
 * doesn't push the whole list there again and again.
 */
function hasEnded(pages: Page<unknown>[]): boolean {
  if (pages.length < PAGES_IN_VAIN) return false;
  const [latest, ...others] = pages.slice(-PAGES_IN_VAIN).map(({ sent }) => sent);
  if (latest !== undefined && others.every((sent) => sent === latest)) return true;
  const known = new Set<string>();
  let inVain = 0;
  for (const { data } of pages) {
    const before = known.size;
    data.forEach((row) => known.add(idOf(row)));
    inVain = known.size > before ? 0 : inVain + data.length;
  }
  return inVain > 2 * known.size;
}

/** How every paged list goes on: from page 1 until the back end names no further one, or repeats itself. */
export const pagingOptions = {
  initialPageParam: 1,
  getNextPageParam: ({ nextPage }: Page<unknown>, pages: Page<unknown>[], page: unknown) =>
    nextPage !== null && nextPage > Number(page) && !hasEnded(pages) ? nextPage : null,
  getPreviousPageParam: (first: PageResult<unknown>) => first.prevPage,
};

/** The rows of a list from its first page on, as far as it goes or until a page is enough. */
export async function loadPages<Row>(
  load: (page: number) => Promise<Page<Row>>,
  isEnough: (rows: Row[]) => boolean,
): Promise<Row[]> {
  const pages: Page<Row>[] = [];
  for (let page: number | null = 1; page;) {
    const latest: Page<Row> = await load(page);
    pages.push(latest);
    page = isEnough(latest.data) ? null : pagingOptions.getNextPageParam(latest, pages, page);
  }
  return pages.flatMap(({ data }) => data);
}

export const findInPages = async <Row>(load: (page: number) => Promise<Page<Row>>, isIt: (row: Row) => boolean) =>
  (await loadPages(load, (rows) => rows.some(isIt))).find(isIt);
