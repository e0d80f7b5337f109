import { notifyManager, replaceEqualDeep } from '@tanstack/react-query';
import { useState, useSyncExternalStore } from 'react';
import { perSession } from '../session/perSession';
import { queryClient } from './queryClient';
import type { Fields, Rewrite } from './rewriteRecords';

// Pending changes are applied only when a record is rendered. The cache, the storage and all requests contain server
// data. To change a record optimistically, use `changeOpinion` and the like (`optimistic.ts`), not this module.

const pendingChanges = perSession(() => new Map<string, Rewrite[]>());

const listeners = new Set<() => void>();
const notifyAll = () => listeners.forEach((listener) => listener());
function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

// In the same batch as React Query's own listeners, so that a change causes one render.
queryClient.getQueryCache().subscribe(({ type }) => type === 'updated' && notifyManager.schedule(notifyAll));

/** The key of a record's pending changes, such as `sond_id 12`. */
export const recordKey = <Row extends object>(row: Row, idField: keyof Row & string) =>
  `${idField} ${String(row[idField])}`;

/**
 * Replaces all pending changes under this key. Use a key of your own: with the `recordKey` of an opinion you would
 * delete the changes of `changeOpinion`.
 */
export function setOptimisticChanges(key: string, changes: Rewrite[]): void {
  const before = pendingChanges().get(key) ?? [];
  if (changes.length === before.length && changes.every((change, index) => change === before[index])) return;
  if (changes.length > 0) pendingChanges().set(key, changes);
  else pendingChanges().delete(key);
  notifyAll();
}

export const useOptimisticChanges = (key: string) => useSyncExternalStore(subscribe, () => pendingChanges().get(key));

/** Maps a record with pending changes to the server's record. */
const serverRecords = new WeakMap<object, Fields>();

/**
 * Maps a rendered record to the newest one that looks the same. The screen keeps the old object, so that nothing
 * renders again, but a tap has to use current data.
 */
const newestRecords = new WeakMap<object, object>();

/** The server's record for one that was rendered. `hasPendingChanges`: the rendered record contained more than that. */
export function serverRecordOf(rendered: object) {
  const record = newestRecords.get(rendered) ?? rendered;
  const serverRecord = serverRecords.get(record);
  return { serverRecord: serverRecord ?? (record as Fields), hasPendingChanges: !!serverRecord };
}

/** Applies a change. Undefined if there is none, or if it throws, such as on a field that this copy lacks. */
export function tryChange(row: Fields, change?: Rewrite): Fields | undefined {
  try {
    return change?.(row) ?? undefined;
  } catch {
    return undefined;
  }
}

const results = new WeakMap<object, { changes: Rewrite[]; record: object }>();

/** The record with its pending changes. The same object while neither has changed. */
export function optimisticRecord<Row extends object>(row: Row, idField: keyof Row & string): Row {
  const changes = pendingChanges().get(recordKey(row, idField));
  if (!changes) return row;
  const previous = results.get(row);
  if (previous?.changes === changes) return previous.record as Row;
  const record = changes.reduce((changed, change) => tryChange(changed, change) ?? changed, row as Fields);
  results.set(row, { changes, record });
  if (record !== row) serverRecords.set(record, row as Fields);
  return record as Row;
}

/**
 * The visible fields of the user's own reactions and votes. An optimistic change invents the others, such as the id.
 */
const visibleFields = (entries: unknown) =>
  Array.isArray(entries)
    ? entries.map(({ sout_type, sout_user, vote_option }: Fields) => ({ sout_type, sout_user, vote_option }))
    : entries;

const asRendered = (record: Fields) => ({
  ...record,
  soutiens: visibleFields(record.soutiens),
  get_user_vote: visibleFields(record.get_user_vote),
});

/** Compares two versions of one record. */
export function looksTheSame(before: object, after: object) {
  const rendered = asRendered(before as Fields);
  return replaceEqualDeep(rendered, asRendered(after as Fields)) === rendered;
}

/** Creates a function that returns the previous record until a new one looks different. */
function createStableRecord() {
  let last: object | null | undefined;
  let returned: typeof last;
  return <Row extends object | null | undefined>(row: Row): Row => {
    if (row === last) return returned as Row;
    last = row;
    if (!returned || !row || !looksTheSame(returned, row)) returned = row;
    if (returned) newestRecords.set(returned, row!);
    return returned as Row;
  };
}

/** Like `useOptimisticRecord`, for a record that `read` gets from the cache. */
export function useOptimisticRecordFrom<Row extends object>(
  read: () => Row | null | undefined,
  idField: keyof Row & string,
): Row | null | undefined {
  const [stableRecord] = useState(createStableRecord);
  return useSyncExternalStore(subscribe, () => {
    const row = read();
    return stableRecord(row && optimisticRecord(row, idField));
  });
}

/**
 * The record with its pending changes. Every component that shows a like, a vote or a relation reads its record through
 * this hook, and passes the result to the function that changes it:
 *
 *     const opinion = useOptimisticRecord(row, 'sond_id');
 *     <Button onPress={() => react(opinion, 'LIKE')} />
 */
export const useOptimisticRecord = <Row extends object | null | undefined>(
  row: Row,
  idField: keyof NonNullable<Row> & string,
) => useOptimisticRecordFrom<NonNullable<Row>>(() => row, idField) as Row;
