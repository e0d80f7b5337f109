import { resume } from './outbox';
import { sendEdit, sendOpinion, sendShare } from './publishOpinion';
import { sendStory } from './publishStory';

/** At the start, and when an account is back: opinions and stories that had not arrived go on by themselves. */
export function resumePublishing() {
  resume('opinion', sendOpinion);
  resume('edit', sendEdit);
  resume('share', sendShare);
  resume('story', sendStory);
}
