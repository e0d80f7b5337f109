import { ApiFailure } from './ApiFailure';

/** What is left of an answer once refusals are out of the way. */
export type Succeeded<Answer> = Exclude<Answer, { success: false }>;

/**
 * The one rule for every answer: JSON, status 200, and `success` true. A bare one needs none: it may be `null` where
 * nothing is read of it, and stands for an empty record.
 */
export function parseAnswer<Answer>(status: number, text: string, bare = false): Succeeded<Answer> {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    throw new ApiFailure('unreadable', `Unreadable answer (${status})`, { rawStatus: status });
  }
  if (status !== 200) throw new ApiFailure('status', `Status ${status}`, { status, answer });
  if (typeof answer === 'object' && answer !== null) {
    // As any flag, it may come as a number.
    if ('success' in answer ? answer.success === true || answer.success === 1 : bare)
      return answer as Succeeded<Answer>;
    if ('success' in answer && !answer.success) throw new ApiFailure('refused', 'Refused', { status, answer });
  } else if (bare && answer !== false) return {} as Succeeded<Answer>;
  throw new ApiFailure('incomplete', 'Answer without success', { status, answer });
}
