import { logBug } from '@/async/logBug';
import { ApiFailure, isGoneOrForbidden } from './ApiFailure';
import { isGone, withShortTimeout } from './polling';

/** The failure to throw if a record doesn't exist any more. `isNotFound` recognises it. */
export const goneFailure = () => new ApiFailure('status', 'Gone', { status: 404 });

/**
 * For a request about a record that may have been deleted, such as a comment on an opinion. The server refuses requests
 * for other reasons too, so after a refusal `load` loads the record, and shows whether it still exists.
 */
export const withGoneCheck = <Answer>(request: Promise<Answer>, load: () => Promise<unknown>): Promise<Answer> =>
  request.catch(async (failure: unknown) => {
    if (!isGoneOrForbidden(failure)) throw failure;
    const isRecordGone = await withShortTimeout(isGone(load())).catch(logBug);
    throw isRecordGone ? goneFailure() : failure;
  });
