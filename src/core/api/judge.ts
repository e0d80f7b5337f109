import { ApiFailure } from './ApiFailure';

/** What is left of an answer once refusals are out of the way. */
export type Succeeded<Answer> = Exclude<Answer, { success: false }>;

/** The one rule for every answer: JSON, status 200, and `success` not false. */
export function judge<Answer>(status: number, text: string): Succeeded<Answer> {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    throw new ApiFailure('unreadable', `Unreadable answer (${status})`);
  }
  if (status !== 200) throw new ApiFailure('status', `Status ${status}`, status, answer);
  if (isRefusal(answer)) throw new ApiFailure('refused', 'Refused', status, answer);
  return answer as Succeeded<Answer>;
}

const isRefusal = (answer: unknown) =>
  typeof answer === 'object' && answer !== null && 'success' in answer && !answer.success;
