import type { InferDataFromTag, Query, QueryKey } from '@tanstack/react-query';
import type { FeedSnapshot } from '../records/opinions';
import { storage } from '../storage/storage';
import type { Stored } from '../storage/stored';
import { opinionKeys, opinionListKeys } from './keys';
import { queryClient } from './queryClient';

export type Fields = Record<string, unknown>;
export type RecordMatcher = (record: Fields) => boolean;
/** Null takes the record out. It may be made again on what it has made. */
export type Rewrite = (record: Fields) => Fields | null;

/** Where a list or an answer keeps its records. A list under a new name is reached once that name stands here. */
const LISTED = ['pages', 'promoted', 'data', 'datas', 'opinions', 'opinion', 'comment', 'buddy', 'agoras'];
/** Where a record carries others. */
export const NESTED = ['shared_opinion_data', 'last_comment', 'comments', 'suggestions', 'subcomments'];
const HOLDERS = [...LISTED, ...NESTED];

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/** Everything that does not hold a rewritten record stays the same object, so that no other row redraws. */
function rewritten(value: unknown, isMeant: RecordMatcher, rewrite: Rewrite): unknown {
  if (!isFields(value)) return value;
  if (Array.isArray(value)) {
    let rows: unknown[] | undefined;
    for (let index = 0; index < value.length; index++) {
      const row = rewritten(value[index], isMeant, rewrite);
      if (row !== value[index]) (rows ??= [...(value as unknown[])])[index] = row;
    }
    return rows?.filter((row) => row !== null) ?? value;
  }
  if (isMeant(value)) return rewrite(value);
  let copy = value;
  for (const holder of HOLDERS) {
    if (!value[holder]) continue;
    const held = rewritten(value[holder], isMeant, rewrite);
    if (held !== value[holder]) copy = { ...copy, [holder]: held };
  }
  return copy;
}

export function findRecord(value: unknown, isMeant: RecordMatcher): Fields | undefined {
  let found: Fields | undefined;
  rewritten(value, isMeant, (record) => {
    found ??= record;
    return record;
  });
  return found;
}

type Change = (data: unknown) => unknown;

/** The changes that were made while an entry is being loaded: what the load brings may be older than they. */
const missed = new WeakMap<Query, Change[]>();

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated') return;
  const { query, action } = event;
  if (action.type === 'fetch') missed.delete(query);
  if (action.type === 'success' && !action.manual) {
    missed.get(query)?.forEach((change) => changeQuery(query, change));
    missed.delete(query);
  }
});

/** Answers whether anything has changed: it has not where the same object comes back. */
function changeQuery(query: Query, change: Change): boolean {
  const { data, dataUpdatedAt, fetchStatus, status, error, isInvalidated } = query.state;
  if (fetchStatus !== 'idle') missed.set(query, [...(missed.get(query) ?? []), change]);
  const changed = change(data);
  if (changed === data) return false;
  // A changed list is as old as it was, as failed, and as due for loading.
  query.setData(changed, { manual: true, updatedAt: dataUpdatedAt });
  if (error || isInvalidated) query.setState({ status, error, isInvalidated });
  return true;
}

/**
 * Changes one entry of the cache that has been loaded, and once more what a load under way brings: give it a change that
 * may be made twice. `setQueryData` is for a whole answer, and where a reload follows at once.
 */
export function updateCacheEntry<Data = unknown, Key extends QueryKey = QueryKey>(
  queryKey: Key,
  change: (data: InferDataFromTag<Data, Key>) => InferDataFromTag<Data, Key>,
): void {
  const query = queryClient.getQueryCache().find({ queryKey });
  if (query) changeQuery(query, (data) => (data === undefined ? data : change(data as InferDataFromTag<Data, Key>)));
}

/** Rewrites the records that are meant, in whatever form the entry holds them: a list of pages, an array, one record. */
export const rewriteRecords = (query: Query, isMeant: RecordMatcher, rewrite: Rewrite) =>
  changeQuery(query, (data) => rewritten(data, isMeant, rewrite));

/** The same in the stored feeds that are not open yet. An open one stores its own list. */
export function rewriteSnapshots(isMeant: RecordMatcher, rewrite: Rewrite): void {
  const snapshots: [string, Stored<FeedSnapshot>][] = [
    [opinionListKeys.Home, storage.homeOpinionsCache],
    [opinionListKeys.ForYouOrRandom, storage.randomOrForYouOpinionsCache],
    [opinionListKeys.Recent, storage.recentsOpinionsCache],
    [opinionListKeys.Viral, storage.viralsOpinionsCache],
  ];
  for (const [name, snapshot] of snapshots) {
    if (queryClient.getQueryData(opinionKeys.list(name))) continue;
    const changed = rewritten(snapshot.get(), isMeant, rewrite);
    if (changed !== snapshot.get()) snapshot.set(changed as FeedSnapshot);
  }
}

export function rewriteEverywhere(isMeant: RecordMatcher, rewrite: Rewrite): void {
  for (const query of queryClient.getQueryCache().getAll()) rewriteRecords(query, isMeant, rewrite);
  rewriteSnapshots(isMeant, rewrite);
}
