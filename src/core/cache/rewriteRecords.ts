import type { Query, QueryClient } from '@tanstack/react-query';

export type Fields = Record<string, unknown>;

/** Where a cached value keeps records: a list its pages and their rows, a record those that it carries. */
const HOLDERS = ['pages', 'data', 'pinned_opinion', 'shared_opinion_data', 'last_comment', 'subcomments'];

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/**
 * Rewrites the records that are meant in one entry of the cache, in whatever form it holds them: a list of pages, an
 * array, one record. Null takes a record out. Everything else stays the same object, so that no other row redraws.
 * Answers whether anything has changed.
 */
export function rewriteRecords(
  cache: QueryClient,
  query: Query,
  isMeant: (record: Fields) => boolean,
  rewrite: (record: Fields) => Fields | null,
): boolean {
  const map = (part: unknown): unknown => {
    if (Array.isArray(part)) {
      const rows = part.map(map);
      return rows.some((row, index) => row !== part[index]) ? rows.filter((row) => row !== null) : part;
    }
    if (!isFields(part)) return part;
    if (isMeant(part)) return rewrite(part);
    let copy = part;
    for (const holder of HOLDERS) {
      const held = part[holder];
      const rewritten = isFields(held) ? map(held) : held;
      if (rewritten !== held) copy = { ...copy, [holder]: rewritten };
    }
    return copy;
  };

  const { data, dataUpdatedAt, isInvalidated } = query.state;
  const rewritten = map(data);
  if (rewritten === data) return false;
  // A rewritten list is as old as it was, and as due for loading.
  cache.setQueryData(query.queryKey, rewritten, { updatedAt: dataUpdatedAt });
  if (isInvalidated) query.invalidate();
  return true;
}
