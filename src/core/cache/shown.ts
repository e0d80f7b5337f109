import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { shallow } from 'zustand/vanilla/shallow';
import { perSession } from '../session/perSession';
import type { Fields } from './rewriteRecords';

// A change that the back end has not told yet is laid over its record where that is drawn. The cache, and whatever is
// stored or sent, holds only what was told.

/** The record as it will be; the same object where it is so already. */
export type Guess<Row = Fields> = (row: Row) => Row;

const laid = perSession(() => createStore<Record<string, Guess[] | undefined>>(() => ({})));

/** What each record that is drawn with guesses is like without them: a tap hands over the one that was drawn. */
const told = new WeakMap<object, object>();
export const toldOf = <Row extends object>(drawn: Row) => (told.get(drawn) ?? drawn) as Row;

/** Names a record: `sond_id 12`. */
export const keyOf = <Row extends object>(row: Row, idField: keyof Row & string) =>
  `${idField} ${String(row[idField])}`;

/** From now on the record is drawn with these guesses, wherever it stands. */
export function lay(key: string, guesses: Guess[]): void {
  if (!shallow(laid().getState()[key] ?? [], guesses)) laid().setState({ [key]: guesses });
}

/** A guess that can't read the record counts as none. */
export function tryGuess(row: Fields, guess?: Guess): Fields | undefined {
  try {
    return guess?.(row);
  } catch {
    return undefined;
  }
}

function withGuesses<Row>(row: Row, guesses: Guess[] = []): Row {
  const drawn = guesses.reduce((shown, guess) => tryGuess(shown, guess) ?? shown, row as Fields);
  if (drawn !== row) told.set(drawn, row as Fields);
  return drawn as Row;
}

/** The record as it is drawn at this moment. */
export const shownNow = <Row extends object>(row: Row, idField: keyof Row & string): Row =>
  withGuesses(row, laid().getState()[keyOf(row, idField)]);

/** The record as it is to be drawn: whatever shows a like, a vote or a relation reads it through this. */
export function useShown<Row extends object | null | undefined>(
  row: Row,
  idField: keyof NonNullable<Row> & string,
): Row {
  const guesses = useStore(laid(), (all) => (row ? all[keyOf(row, idField)] : undefined));
  return withGuesses(row, guesses);
}
