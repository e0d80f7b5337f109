import { replaceEqualDeep } from '@tanstack/react-query';
import { normalizeText } from '../text/normalizeText';

/**
 * The fields that the user has changed. An edit form reloads the record before saving, and applies only these fields,
 * so that it doesn't overwrite changes made on another phone.
 */
export function changedFields<Values extends object>(current: Values, initial: Values): Partial<Values> {
  const isChanged = ([field, value]: [string, unknown]) => {
    const before = initial[field as keyof Values];
    return replaceEqualDeep(before, value) !== before; // it returns `before` if the two are deeply equal
  };
  return Object.fromEntries(Object.entries(current).filter(isChanged)) as Partial<Values>;
}

const normalized = <Values extends object>(values: Values) =>
  Object.fromEntries(
    Object.entries(values).map(([field, value]) => [field, typeof value === 'string' ? normalizeText(value) : value]),
  );

/** Whether the record from the server contains the changes. Texts are normalized, since the server trims them. */
export const areChangesSaved = <Values extends object>(changes: Partial<Values>, record: Values): boolean =>
  Object.keys(changedFields(normalized(changes), normalized(record))).length === 0;
