import type { Fields } from './rewriteRecords';

// A guessed record remembers the fields that its guesses cover, and nothing else: so any list may copy it, move it or
// change its other fields. It remembers them in `toJSON`, so that whatever is stored or sent holds no guess.

export type Guess<Row = Fields> = (row: Row) => Row;

export const changedFields = (before: Fields, after: Fields) =>
  Object.keys(after).filter((field) => after[field] !== before[field]);

/** The record as the back end has told it. */
export const withoutGuess = (row: Fields): Fields => (row.toJSON ? (row as { toJSON: () => Fields }).toJSON() : row);

export function withGuesses(told: Fields, guesses: Guess[]): Fields {
  const guessed = guesses.reduce((row, guess) => tryGuess(row, guess) ?? row, told);
  const covered = changedFields(told, guessed);
  if (covered.length === 0) return told;
  return {
    ...guessed,
    toJSON(this: Fields) {
      const row = { ...this };
      for (const field of [...covered, 'toJSON']) {
        if (field in told) row[field] = told[field];
        else delete row[field];
      }
      return row;
    },
  };
}

/** A guess that can't read the record counts as none. */
export function tryGuess(row: Fields, guess?: Guess): Fields | undefined {
  try {
    return guess?.(row);
  } catch {
    return undefined;
  }
}
