import { notifyManager, replaceEqualDeep } from '@tanstack/react-query';
import { useState, useSyncExternalStore } from 'react';
import { perSession } from '../session/perSession';
import { queryClient } from './queryClient';
import type { Fields, Rewrite } from './rewriteRecords';

// A change that the back end has not told yet is laid over its record where that is drawn. The cache, and whatever is
// stored or sent, holds only what was told.

const laid = perSession(() => new Map<string, Rewrite[]>());

const listeners = new Set<() => void>();
const tellAll = () => listeners.forEach((listener) => listener());
function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

// Together with all else that hears of the cache, so that a change is one redraw.
queryClient.getQueryCache().subscribe(({ type }) => type === 'updated' && notifyManager.schedule(tellAll));

/** Names a record: `sond_id 12`. */
export const recordKey = <Row extends object>(row: Row, idField: keyof Row & string) =>
  `${idField} ${String(row[idField])}`;

/**
 * From now on the record is drawn with these changes, and no others, wherever it stands. Each caller needs a key of its
 * own: by the key of a record that is on a road, it would take the road's guesses away.
 */
export function setOptimisticChanges(key: string, changes: Rewrite[]): void {
  const before = laid().get(key) ?? [];
  if (changes.length === before.length && changes.every((change, index) => change === before[index])) return;
  if (changes.length > 0) laid().set(key, changes);
  else laid().delete(key);
  tellAll();
}

export const useOptimisticChanges = (key: string) => useSyncExternalStore(subscribe, () => laid().get(key));

/** Of a record that is drawn with changes: what the back end had told of it. */
const beneath = new WeakMap<object, Fields>();

/** Of a record that stays on the screen because a later one looks the same: that later one. */
const latest = new WeakMap<object, object>();

/** A tap hands over the record that was drawn. `isGuessed`: it was drawn with changes that `told` does not hold. */
export function serverRecordOf(drawn: object) {
  const record = latest.get(drawn) ?? drawn;
  const told = beneath.get(record);
  return { told: told ?? (record as Fields), isGuessed: !!told };
}

/** A change that can't read the record counts as none. */
export function tryChange(row: Fields, change?: Rewrite): Fields | undefined {
  try {
    return change?.(row) ?? undefined;
  } catch {
    return undefined;
  }
}

const changed = new WeakMap<object, { changes: Rewrite[]; record: object }>();

/** The record as it is drawn at this moment. */
export function optimisticRecord<Row extends object>(row: Row, idField: keyof Row & string): Row {
  const changes = laid().get(recordKey(row, idField));
  if (!changes) return row;
  const known = changed.get(row);
  if (known?.changes === changes) return known.record as Row;
  const record = changes.reduce((shown, change) => tryChange(shown, change) ?? shown, row as Fields);
  changed.set(row, { changes, record });
  if (record !== row) beneath.set(record, row as Fields);
  return record as Row;
}

/** Of the viewer's own reactions and votes nothing else is drawn, and a guess makes up the rest. */
const ownAsDrawn = (entries: unknown) =>
  Array.isArray(entries)
    ? entries.map(({ sout_type, sout_user, vote_option }: Fields) => ({ sout_type, sout_user, vote_option }))
    : entries;

const asDrawn = (record: Fields) => ({
  ...record,
  soutiens: ownAsDrawn(record.soutiens),
  get_user_vote: ownAsDrawn(record.get_user_vote),
});

/** Of the same record at two moments. */
export function looksTheSame(one: object, other: object) {
  const drawn = asDrawn(one as Fields);
  return replaceEqualDeep(drawn, asDrawn(other as Fields)) === drawn;
}

/** Gives the same record again while nothing that is drawn of it has changed. */
function steadily() {
  let last: object | null | undefined;
  let given: typeof last;
  return <Row extends object | null | undefined>(next: Row): Row => {
    if (next === last) return given as Row;
    last = next;
    if (!given || !next || !looksTheSame(given, next)) given = next;
    if (given) latest.set(given, next!);
    return given as Row;
  };
}

/** As `useOptimisticRecord`, for a record that is read from the cache: nothing is drawn again unless it looks otherwise. */
export function useOptimisticRecordFrom<Row extends object>(
  read: () => Row | null | undefined,
  idField: keyof Row & string,
): Row | null | undefined {
  const [steady] = useState(steadily);
  return useSyncExternalStore(subscribe, () => {
    const row = read();
    return steady(row && optimisticRecord(row, idField));
  });
}

/** The record as it is to be drawn: whatever shows a like, a vote or a relation reads it through this. */
export const useOptimisticRecord = <Row extends object | null | undefined>(
  row: Row,
  idField: keyof NonNullable<Row> & string,
) => useOptimisticRecordFrom<NonNullable<Row>>(() => row, idField) as Row;
