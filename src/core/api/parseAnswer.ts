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
    // No `status`: the page may come from a proxy.
    throw new ApiFailure('unreadable', `Unreadable answer (${status})`, { rawStatus: status });
  }
  if (status !== 200) throw new ApiFailure('status', `Status ${status}`, { status, answer });
  const record = typeof answer === 'object' && answer !== null ? answer : undefined;
  if (record && 'success' in record) {
    const { success } = record;
    if (success === true || success === 1) return record as Succeeded<Answer>; // like every flag, it may be a number
    if (!success) throw new ApiFailure('refused', 'Refused', { status, answer });
  } else if (withoutSuccessFlag && answer !== false) {
    return (record ?? {}) as Succeeded<Answer>;
  }
  throw new ApiFailure('incomplete', 'Answer without success', { status, answer });
}
