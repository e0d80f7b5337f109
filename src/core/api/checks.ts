import { isRecord } from '../storage/stored';
import { ApiFailure } from './ApiFailure';

// The type of an answer is only a promise. Whoever loads one checks what the app can't do without.

/** A part of an answer, or the failure of the call: `checked(user, isUser)`. */
export function requireValid<Value>(value: Value | null | undefined, isRight: (value: Value) => boolean): Value {
  if (value === undefined || value === null || !isRight(value)) throw new ApiFailure('incomplete', 'Incomplete answer');
  return value;
}

/** The rows of a list in an answer, without those that are no record or not whole. No list is a failure, not none. */
export const validRows = <Row>(list: Row[], isWhole: (row: Row) => boolean = () => true): Row[] =>
  requireValid(list, Array.isArray).filter((row) => isRecord(row) && isWhole(row));

export const isId = (value: unknown): boolean => Number.isSafeInteger(value) && (value as number) > 0;

/** Any other field of a user may be absent. */
export const isUser = (value: unknown): boolean => isRecord(value) && isId(value.user_id);

/** A card can't do without its id and its author. */
export const isOpinion = (value: unknown): boolean => isRecord(value) && isId(value.sond_id) && isUser(value.user);
