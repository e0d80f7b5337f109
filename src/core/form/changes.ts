import { replaceEqualDeep } from '@tanstack/react-query';
import { comparable } from '../text/comparable';

/**
 * What of `held` is otherwise than in `begun`. An edit loads the thing just before it leaves, and sends it with these laid
 * over it: whatever its user hasn't changed stays as it stands there, such as what was made private meanwhile.
 */
export function changesOf<Values extends object>(held: Values, begun: Values): Partial<Values> {
  const isChanged = ([field, value]: [string, unknown]) => {
    const before = begun[field as keyof Values];
    return replaceEqualDeep(before, value) !== before;
  };
  return Object.fromEntries(Object.entries(held).filter(isChanged)) as Partial<Values>;
}

const plainOf = <Values extends object>(values: Values) =>
  Object.fromEntries(
    Object.entries(values).map(([field, value]) => [field, typeof value === 'string' ? comparable(value) : value]),
  );

/** Whether the back end holds them: a text comes back without the blank that a phone leaves behind a word. */
export const areIn = <Values extends object>(changes: Partial<Values>, found: Values): boolean =>
  Object.keys(changesOf(plainOf(changes), plainOf(found))).length === 0;
