import { logBug } from '@/async/logBug';
import { isUnanswered } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { retry } from '@/core/api/retry';
import { segment } from '@/core/api/segment';

// Counts views. No caller waits for these requests, and failures are ignored.

/** The API expects an empty object for a clip, and no body for a card. */
const postView = (sond_id: number, body?: object) =>
  call(`api/opinions/${segment(sond_id)}/view`, { method: 'POST', body });

/** Counts a view of a card. Retried if there is no answer. */
export function updateViewOpinion(sond_id: number): void {
  retry(() => postView(sond_id), { delaysMs: [1000, 1000], retryIf: isUnanswered }).catch(logBug);
}

/** Counts a view of a clip, in a single attempt: the clip counts again when it is next mounted. */
export function updateViewCount(sond_id: number): void {
  postView(sond_id, {}).catch(logBug);
}
