import { replaceEqualDeep } from '@tanstack/react-query';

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

export const areIn = <Values extends object>(changes: Partial<Values>, found: Values): boolean =>
  Object.keys(changesOf<Partial<Values>>(changes, found)).length === 0;
