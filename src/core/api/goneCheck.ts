import { ApiFailure, isGoneOrForbidden } from './ApiFailure';
import { isGone, withShortTimeout } from './polling';

/** One failure for every answer by which a load says that a record doesn't exist. Check it with `isNotFound`. */
export const gone = () => new ApiFailure('status', 'Gone', { status: 404 });

/**
 * For a call about a record that may have been deleted. A refusal can have other reasons, such as "too expensive" or
 * "not allowed", so `load` checks whether the record still exists.
 */
export const withGoneCheck = <Answer>(request: Promise<Answer>, load: () => Promise<unknown>): Promise<Answer> =>
  request.catch(async (failure: unknown) => {
    throw isGoneOrForbidden(failure) && (await withShortTimeout(isGone(load())).catch(() => false)) ? gone() : failure;
  });
