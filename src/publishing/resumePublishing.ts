import { resume } from './outbox';
import { sendOpinion, sendShare } from './publishOpinion';
import { sendStory } from './publishStory';
import { sendEdit } from './updateOpinion';

/** At the start, and when an account is back: opinions and stories that had not arrived go on by themselves. */
export function resumePublishing(isOnline: boolean) {
  resume('opinion', isOnline, sendOpinion);
  resume('edit', isOnline, sendEdit);
  resume('share', isOnline, sendShare);
  resume('story', isOnline, sendStory);
}
