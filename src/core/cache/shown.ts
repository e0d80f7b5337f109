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
export const keyOf = <Row extends object>(row: Row, idField: keyof Row & string) =>
  `${idField} ${String(row[idField])}`;

/** From now on the record is drawn with these changes, and no others, wherever it stands. */
export function lay(key: string, changes: Rewrite[]): void {
  const before = laid().get(key) ?? [];
  if (changes.length === before.length && changes.every((change, place) => change === before[place])) return;
  if (changes.length > 0) laid().set(key, changes);
  else laid().delete(key);
  tellAll();
}

export const useLaid = (key: string) => useSyncExternalStore(subscribe, () => laid().get(key));

/** `isGuessed`: it is drawn with changes that this does not hold. */
type Beneath = { told: Fields; isGuessed: boolean };

const beneath = new WeakMap<object, Beneath>();

/** A tap hands over the record that was drawn. This is what the back end had told of it by then. */
export const toldBeneath = (drawn: object): Beneath =>
  beneath.get(drawn) ?? { told: drawn as Fields, isGuessed: false };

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
export function shownNow<Row extends object>(row: Row, idField: keyof Row & string): Row {
  const changes = laid().get(keyOf(row, idField));
  if (!changes) return row;
  const known = changed.get(row);
  if (known?.changes === changes) return known.record as Row;
  const record = changes.reduce((shown, change) => tryChange(shown, change) ?? shown, row as Fields);
  changed.set(row, { changes, record });
  if (record !== row) beneath.set(record, { told: row as Fields, isGuessed: true });
  return record as Row;
}

/** Of the viewer's own reaction and vote nothing else is drawn, and a guess makes up the rest. */
const own = (field: string, value: unknown) =>
  (field === 'soutiens' || field === 'get_user_vote') && Array.isArray(value)
    ? value.map(({ sout_type, sout_user, vote_option }: Fields) => ({ sout_type, sout_user, vote_option }))
    : value;

function areDrawnAlike(one: Fields, other: Fields) {
  const isAlike = (field: string) => {
    const before = own(field, one[field]);
    return one[field] === other[field] || replaceEqualDeep(before, own(field, other[field])) === before;
  };
  return Object.keys({ ...one, ...other }).every(isAlike);
}

/** Gives the same record again while nothing that is drawn of it has changed. A tap on it finds what was told last. */
function steadily() {
  let last: object | null | undefined;
  let given: typeof last;
  return <Row extends object | null | undefined>(next: Row): Row => {
    if (next === last) return given as Row;
    last = next;
    if (given && next && areDrawnAlike(given as Fields, next as Fields)) beneath.set(given, toldBeneath(next));
    else given = next;
    return given as Row;
  };
}

/** As `useShown`, for a record that is read from the cache: nothing is drawn again unless it looks otherwise. */
export function useShownOf<Row extends object>(
  read: () => Row | null | undefined,
  idField: keyof Row & string,
): Row | null | undefined {
  const [steady] = useState(steadily);
  return useSyncExternalStore(subscribe, () => {
    const row = read();
    return steady(row && shownNow(row, idField));
  });
}

/** The record as it is to be drawn: whatever shows a like, a vote or a relation reads it through this. */
export const useShown = <Row extends object | null | undefined>(row: Row, idField: keyof NonNullable<Row> & string) =>
  useShownOf<NonNullable<Row>>(() => row, idField) as Row;
