import { sendOpinion, sendShare } from './publishOpinion';
import { sendStory } from './publishStory';
import { resume } from './unsent';
import { sendEdit } from './updateOpinion';

/**
 * Restarts unfinished opinions and stories at the start and after a sign-in. A retry of failed ones is offered only
 * once the session is confirmed, or offline: otherwise the dialog might cover a sign-in.
 */
export function resumePublishing(isOnline: boolean, isSessionConfirmed: boolean) {
  const offersRetry = isSessionConfirmed || !isOnline;
  resume('opinion', isOnline, sendOpinion, offersRetry);
  resume('edit', isOnline, sendEdit, offersRetry);
  resume('share', isOnline, sendShare, offersRetry);
  resume('story', isOnline, sendStory, offersRetry);
}
