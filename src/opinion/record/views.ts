import { isUnanswered } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { retry } from '@/core/api/retry';
import { segment } from '@/core/api/segment';

// Nobody waits for a view to be counted, and nobody hears of one that was not.

const postView = (sond_id: number, body?: object) =>
  call(`api/opinions/${segment(sond_id)}/view`, { method: 'POST', body });

/** Of a card: sent again while no answer comes. */
export function updateViewOpinion(sond_id: number): void {
  retry(() => postView(sond_id), { delaysMs: [1000, 1000], unless: (failure) => !isUnanswered(failure) }).catch(
    () => {},
  );
}

/** Of a clip: sent once. */
export function updateViewCount(sond_id: number): void {
  postView(sond_id, {}).catch(() => {});
}
