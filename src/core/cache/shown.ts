import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { shallow } from 'zustand/vanilla/shallow';
import { perSession } from '../session/perSession';
import type { Fields, Rewrite } from './rewriteRecords';

// A change that the back end has not told yet is laid over its record where that is drawn. The cache, and whatever is
// stored or sent, holds only what was told.

const laid = perSession(() => createStore<Record<string, Rewrite[] | undefined>>(() => ({})));

/** Names a record: `sond_id 12`. */
export const keyOf = <Row extends object>(row: Row, idField: keyof Row & string) =>
  `${idField} ${String(row[idField])}`;

/** From now on the record is drawn with these changes, and no others, wherever it stands. */
export function lay(key: string, changes: Rewrite[]): void {
  if (!shallow(laid().getState()[key] ?? [], changes)) laid().setState({ [key]: changes });
}

export const useLaid = (key: string | undefined) => useStore(laid(), (all) => (key ? all[key] : undefined));

const told = new WeakMap<object, Fields>();

/** A tap hands over the record that was drawn. This is what lies beneath, if it was drawn with changes. */
export const toldBeneath = (drawn: object) => told.get(drawn);

/** A change that can't read the record counts as none. */
export function tryChange(row: Fields, change?: Rewrite): Fields | undefined {
  try {
    return change?.(row) ?? undefined;
  } catch {
    return undefined;
  }
}

function drawn<Row>(row: Row, changes: Rewrite[] = []): Row {
  const changed = changes.reduce((shown, change) => tryChange(shown, change) ?? shown, row as Fields);
  if (changed !== row) told.set(changed, row as Fields);
  return changed as Row;
}

/** The record as it is drawn at this moment. */
export const shownNow = <Row extends object>(row: Row, idField: keyof Row & string): Row =>
  drawn(row, laid().getState()[keyOf(row, idField)]);

/** The record as it is to be drawn: whatever shows a like, a vote or a relation reads it through this. */
export function useShown<Row extends object | null | undefined>(
  row: Row,
  idField: keyof NonNullable<Row> & string,
): Row {
  return drawn(row, useLaid(row ? keyOf(row, idField) : undefined));
}
