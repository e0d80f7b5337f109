import { sendOpinion, sendShare } from './publishOpinion';
import { sendStory } from './publishStory';
import { resumeUnsent } from './unsent';
import { sendEdit } from './updateOpinion';

/**
 * Restarts unfinished opinions and stories at the start and after a sign-in. A retry of failed ones is offered only
 * once the session is confirmed, or offline: otherwise the dialog might cover a sign-in.
 */
export function resumePublishing(isOnline: boolean, isSessionConfirmed: boolean) {
  const offersRetry = isSessionConfirmed || !isOnline;
  resumeUnsent('opinion', isOnline, sendOpinion, offersRetry);
  resumeUnsent('edit', isOnline, sendEdit, offersRetry);
  resumeUnsent('share', isOnline, sendShare, offersRetry);
  resumeUnsent('story', isOnline, sendStory, offersRetry);
}
