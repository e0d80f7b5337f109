import { ApiFailure } from './ApiFailure';

/** The type of an answer without its refusals. */
export type Succeeded<Answer> = Exclude<Answer, { success: false }>;

/**
 * An answer is a success if it is JSON with status 200 and `success: true`. With `withoutSuccessFlag` that flag may be
 * missing, and an answer that is no record, such as `null`, becomes an empty record. A plain `false` still fails.
 */
export function parseAnswer<Answer>(status: number, text: string, withoutSuccessFlag = false): Succeeded<Answer> {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    throw new ApiFailure('unreadable', `Unreadable answer (${status})`, { rawStatus: status });
  }
  if (status !== 200) throw new ApiFailure('status', `Status ${status}`, { status, answer });
  if (typeof answer === 'object' && answer !== null) {
    // Like every flag, it may be a number.
    if ('success' in answer ? answer.success === true || answer.success === 1 : withoutSuccessFlag)
      return answer as Succeeded<Answer>;
    if ('success' in answer && !answer.success) throw new ApiFailure('refused', 'Refused', { status, answer });
  } else if (withoutSuccessFlag && answer !== false) return {} as Succeeded<Answer>;
  throw new ApiFailure('incomplete', 'Answer without success', { status, answer });
}
