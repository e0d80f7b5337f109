import { HOUR, MINUTE } from '../core/Clock';
import type { State } from '../state';
import { stories } from './content/stories';
import { seedMedia } from './media';
import { seedUser } from './people';

/** The authors whose stories awa has watched. */
const SEEN = ['yao_serge', 'giulia_p'];

export function seedStories(state: State): void {
  const { clock, storyViews } = state;
  const awa = seedUser(state, 'awa').user_id;
  const viewers = state.buddies.filter((buddy) => buddy.budd_state === 1 && buddy.budd_receiver === awa);
  // The seed content starts with the newest one.
  for (const { by, text, background, file, hasNoStill, public: open, hours } of [...stories].reverse()) {
    const ageMs = hours * HOUR;
    const { story_id, user_id } = state.stories.insert({
      user_id: seedUser(state, by).user_id,
      caption_text: text || 'null', // the app sends this word if there is no text
      caption_text_background: background,
      published_at: clock.ago(ageMs),
      story_privacy: open ? 'PUBLIC' : 'PRIVATE',
      media: file ? seedMedia(state, file, hasNoStill ? { thumbnail: null } : {}) : null,
    });
    if (SEEN.includes(by)) storyViews.add(awa, story_id, clock.ago(30 * MINUTE));
    if (user_id === awa) {
      // Her buddies have watched the story one after the other, at equal intervals.
      const intervalMs = ageMs / (viewers.length + 1);
      viewers.forEach(({ budd_sender }, index) => {
        storyViews.add(budd_sender, story_id, clock.ago(intervalMs * (viewers.length - index)));
      });
    }
  }
}
