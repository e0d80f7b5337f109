import type { InferDataFromTag, Query, QueryKey } from '@tanstack/react-query';
import type { FeedSnapshot } from '../records/opinions';
import { storage } from '../storage/storage';
import type { Stored } from '../storage/stored';
import { opinionKeys, opinionListKeys } from './keys';
import { isLoadSuccess, queryClient } from './queryClient';

// Finds and changes records inside cached data, whatever its shape: pages, an array or a single record. Features use
// the functions in `patchers.ts` and `removeOpinion.ts`, and `updateCacheEntry` for other edits of one query.

export type Fields = Record<string, unknown>;
export type RecordMatcher = (record: Fields) => boolean;
/**
 * Returns the changed record, or null to remove it. It may be applied twice, so the second time must change nothing.
 */
export type Rewrite = (record: Fields) => Fields | null;

/** The fields in which pages and answers hold their records. Add the field of a new kind of list here. */
const LISTS = [
  'pages',
  'promoted',
  'data',
  'datas',
  'opinions',
  'opinion',
  'comment',
  'buddy',
  'agoras',
  'requests',
  'invitations',
];
/** The fields in which a record holds other records. */
export const NESTED_RECORDS = ['shared_opinion_data', 'last_comment', 'comments', 'suggestions', 'subcomments'];
const SEARCHED_FIELDS = [...LISTS, ...NESTED_RECORDS];

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/** Objects and arrays without a changed record are returned as they are, so that other rows don't re-render. */
export function rewriteValue(value: unknown, matches: RecordMatcher, rewrite: Rewrite): unknown {
  if (!isFields(value)) return value;
  if (Array.isArray(value)) {
    let rows: unknown[] | undefined; // a copy, made when the first row changes
    for (let index = 0; index < value.length; index++) {
      const row = rewriteValue(value[index], matches, rewrite);
      if (row !== value[index]) (rows ??= [...(value as unknown[])])[index] = row;
    }
    return rows?.filter((row) => row !== null) ?? value;
  }
  if (matches(value)) return rewrite(value);
  let copy = value;
  for (const field of SEARCHED_FIELDS) {
    if (!value[field]) continue;
    const content = rewriteValue(value[field], matches, rewrite);
    if (content !== value[field]) copy = { ...copy, [field]: content };
  }
  return copy;
}

/** The first matching record. */
export function findRecord(value: unknown, matches: RecordMatcher): Fields | undefined {
  let found: Fields | undefined;
  rewriteValue(value, matches, (record) => {
    found ??= record;
    return record;
  });
  return found;
}

type Change = (data: unknown) => unknown;

/** Changes made while a query is loading. They are applied again to the result, which may be older. */
const changesWhileLoading = new WeakMap<Query, Change[]>();

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated') return;
  const { query, action } = event;
  if (action.type === 'fetch') changesWhileLoading.delete(query);
  if (isLoadSuccess(event)) {
    changesWhileLoading.get(query)?.forEach((change) => changeQuery(query, change));
    changesWhileLoading.delete(query);
  }
});

/** Returns whether the data has changed: it hasn't if `change` returns the same object. */
function changeQuery(query: Query, change: Change): boolean {
  const { data, dataUpdatedAt, fetchStatus, status, error, isInvalidated } = query.state;
  if (fetchStatus !== 'idle') changesWhileLoading.set(query, [...(changesWhileLoading.get(query) ?? []), change]);
  const changed = change(data);
  if (changed === data) return false;
  // A local edit is not a reload: keep the query's timestamp, error and stale flag.
  query.setData(changed, { manual: true, updatedAt: dataUpdatedAt });
  if (error || isInvalidated) query.setState({ status, error, isInvalidated });
  return true;
}

/**
 * Edits the data of one query. If the query is loading, the edit is applied again to the result, so it must be safe to
 * apply twice: "remove row 5", not "remove the first row". Use `setQueryData` only for complete server data, or if a
 * reload follows at once.
 */
export function updateCacheEntry<Data = unknown, Key extends QueryKey = QueryKey>(
  queryKey: Key,
  change: (data: InferDataFromTag<Data, Key>) => InferDataFromTag<Data, Key>,
): void {
  const query = queryClient.getQueryCache().find({ queryKey });
  if (query) changeQuery(query, (data) => (data === undefined ? data : change(data as InferDataFromTag<Data, Key>)));
}

/** Rewrites the matching records of one query. Returns whether there were any changes. */
export const rewriteRecords = (query: Query, matches: RecordMatcher, rewrite: Rewrite) =>
  changeQuery(query, (data) => rewriteValue(data, matches, rewrite));

/** Rewrites the records in stored feeds that aren't in the cache yet. Feeds in the cache are stored from there. */
export function rewriteSnapshots(matches: RecordMatcher, rewrite: Rewrite): void {
  const snapshots: [string, Stored<FeedSnapshot>][] = [
    [opinionListKeys.Home, storage.homeOpinionsCache],
    [opinionListKeys.ForYouOrRandom, storage.randomOrForYouOpinionsCache],
    [opinionListKeys.Recent, storage.recentsOpinionsCache],
    [opinionListKeys.Viral, storage.viralsOpinionsCache],
  ];
  for (const [name, snapshot] of snapshots) {
    if (queryClient.getQueryData(opinionKeys.list(name))) continue;
    const changed = rewriteValue(snapshot.get(), matches, rewrite);
    if (changed !== snapshot.get()) snapshot.set(changed as FeedSnapshot);
  }
}

/** Rewrites the matching records in the whole cache and in the stored feeds. */
export function rewriteEverywhere(matches: RecordMatcher, rewrite: Rewrite): void {
  for (const query of queryClient.getQueryCache().getAll()) rewriteRecords(query, matches, rewrite);
  rewriteSnapshots(matches, rewrite);
}
