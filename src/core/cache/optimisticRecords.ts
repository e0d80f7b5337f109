import { notifyManager, replaceEqualDeep } from '@tanstack/react-query';
import { useState, useSyncExternalStore } from 'react';
import { logCaught } from '@/async/logBug';
import { perSession } from '../session/perSession';
import { queryClient } from './queryClient';
import type { Fields, Rewrite } from './rewriteRecords';

// Optimistic changes are applied only when a record is rendered. The cache, the storage and all requests contain server
// data without them. To change a record, use functions like `changeOpinion` (`optimistic.ts`), not this module.

const pendingChanges = perSession(() => new Map<string, Rewrite[]>());

const listeners = new Set<() => void>();
const notifyAll = () => listeners.forEach((listener) => listener());
function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

// The notification is in the same batch as that of React Query's own listeners, so that a change causes one render.
queryClient.getQueryCache().subscribe(({ type }) => type === 'updated' && notifyManager.schedule(notifyAll));

/** The key of a record's pending changes, such as `sond_id 12`. */
export const changesKey = <Row extends object>(row: Row, idField: keyof Row & string) =>
  `${idField} ${String(row[idField])}`;

/**
 * Replaces all pending changes that have this key. A feature must use its own key: the `changesKey` of an opinion
 * contains the changes of `changeOpinion`, which would be lost.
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
 * Maps a rendered record to its newest version that looks the same. The screen keeps the old object to avoid a
 * re-render, but a tap has to use the newest data.
 */
const newestRecords = new WeakMap<object, object>();

/** The server's version of a rendered record. `hasPendingChanges`: whether optimistic changes were rendered with it. */
export function serverRecordOf(rendered: object) {
  const record = newestRecords.get(rendered) ?? rendered;
  const serverRecord = serverRecords.get(record);
  return { serverRecord: serverRecord ?? (record as Fields), hasPendingChanges: !!serverRecord };
}

/** Changes whose error was printed. A change is applied to each copy of its record, and again when it is sent. */
const failedChanges = new WeakSet<Rewrite>();

/**
 * Applies a change. Returns undefined if there is no change, or if it throws, for example because this copy of the
 * record lacks a field.
 */
export function tryChange(row: Fields, change?: Rewrite): Fields | undefined {
  try {
    return change?.(row) ?? undefined;
  } catch (error) {
    if (!failedChanges.has(change!)) logCaught(error);
    failedChanges.add(change!);
    return undefined;
  }
}

const results = new WeakMap<object, { changes: Rewrite[]; record: object }>();

/** The record with its pending changes. Returns the same object again while the record and the changes are the same. */
export function optimisticRecord<Row extends object>(row: Row, idField: keyof Row & string): Row {
  const changes = pendingChanges().get(changesKey(row, idField));
  if (!changes) return row;
  const previous = results.get(row);
  if (previous?.changes === changes) return previous.record as Row;
  const record = changes.reduce((changed, change) => tryChange(changed, change) ?? changed, row as Fields);
  results.set(row, { changes, record });
  if (record !== row) serverRecords.set(record, row as Fields);
  return record as Row;
}

/**
 * The visible fields of the user's own reactions and votes. In an optimistic change the other fields, such as the id,
 * are temporary.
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
function createStabilizer() {
  let lastRow: object | null | undefined;
  let returned: typeof lastRow;
  return <Row extends object | null | undefined>(row: Row): Row => {
    if (row === lastRow) return returned as Row;
    lastRow = row;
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
  const [stabilize] = useState(createStabilizer);
  return useSyncExternalStore(subscribe, () => {
    const row = read();
    return stabilize(row && optimisticRecord(row, idField));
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
