import { resume } from './unsent';
import { sendOpinion, sendShare } from './publishOpinion';
import { sendStory } from './publishStory';
import { sendEdit } from './updateOpinion';

/**
 * At the start, and when an account is back: opinions and stories that had not arrived go on by themselves. What had
 * failed is offered when the session is known to stand, or without a network: else its dialog might cover a sign-in.
 */
export function resumePublishing(isOnline: boolean, isSessionKnown: boolean) {
  const mayOffer = isSessionKnown || !isOnline;
  resume('opinion', isOnline, sendOpinion, mayOffer);
  resume('edit', isOnline, sendEdit, mayOffer);
  resume('share', isOnline, sendShare, mayOffer);
  resume('story', isOnline, sendStory, mayOffer);
}
