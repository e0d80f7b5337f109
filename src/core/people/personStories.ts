import { useSyncExternalStore } from 'react';
import { toTimestamp } from '../format/dates';
import { useAppNavigation } from '../navigation/useAppNavigation';
import type { Story, StoryAuthor } from '../records/stories';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { onStoredChange } from '../storage/stored';

/** Of the ring around somebody with stories that the viewer has not seen. */
export const NEW_STORIES = '#1dd44c';

export type StoryState = 'none' | 'unseen' | 'seen';

const DAY_MS = 24 * 60 * 60_000;

/** By the phone's clock. */
type End = { endsAt?: number };

/** Notes when its day is over. What the back end still shows is not, even if the phone's clock says so. */
export function withEnd(story: Story): Story & End {
  const endsAt = toTimestamp(story.published_at) + DAY_MS;
  return endsAt > Date.now() ? { ...story, endsAt } : story;
}

/** Its day isn't over: the list may have been loaded yesterday. */
export const isNotExpired = ({ endsAt = Infinity }: Story & End) => Date.now() < endsAt;

export const lastingStories = (author: StoryAuthor | undefined): Story[] =>
  Array.isArray(author?.stories) ? author.stories.filter(isNotExpired) : [];

export function storyState(author: StoryAuthor | undefined): StoryState {
  const stories = lastingStories(author);
  if (stories.length === 0) return 'none';
  return stories.some((story) => story.views?.length === 0) ? 'unseen' : 'seen';
}

/** The person's entry of the tray as it is now, unless all that it holds is over. */
export const inTray = (user_id: number | undefined): StoryAuthor | undefined =>
  storage.stories.get()?.find((author) => author.user_id === user_id && storyState(author) !== 'none');

/** One's own entry lies apart. */
const storiesOf = (user_id: number | undefined): StoryAuthor | undefined =>
  user_id && user_id === session.state().user.user_id ? storage.userStories.get() : inTray(user_id);

function onStories(redraw: () => void) {
  const ends = [
    onStoredChange(storage.stories.key, redraw),
    onStoredChange(storage.userStories.key, redraw),
    session.subscribe(redraw),
  ];
  return () => ends.forEach((end) => end());
}

/**
 * How the ring of a person looks, and the way to the stories. Redraws only when this one ring changes, however often
 * the tray is written.
 */
export function usePersonStories(user_id: number | undefined): { state: StoryState; open: () => void } {
  const { push } = useAppNavigation();
  const state = useSyncExternalStore(onStories, () => storyState(storiesOf(user_id)));
  const open = () => {
    const story = storiesOf(user_id);
    if (story) push('StoryDetails', { story, storiesList: [story] });
  };
  return { state, open };
}
