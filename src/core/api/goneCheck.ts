import { ApiFailure, isGoneOrForbidden } from './ApiFailure';
import { withShortTimeout, isGone } from './polling';

/** What it comes to where a load finds nothing, however the back end has put it: `isMissing`. */
export const gone = () => new ApiFailure('status', 'Gone', { status: 404 });

/**
 * For a call about something that may have gone. A refusal can mean much else, such as "too dear" or "not allowed": only
 * the load of the thing itself tells.
 */
export const withGoneCheck = <Answer>(work: Promise<Answer>, load: () => Promise<unknown>): Promise<Answer> =>
  work.catch(async (failure: unknown) => {
    throw isGoneOrForbidden(failure) && (await withShortTimeout(isGone(load())).catch(() => false)) ? gone() : failure;
  });
