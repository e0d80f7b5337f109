import { useSyncExternalStore } from 'react';
import { toTimestamp } from '../format/dates';
import { useAppNavigation } from '../navigation/useAppNavigation';
import type { Story, StoryAuthor } from '../records/stories';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { onStoredChange } from '../storage/stored';

/** The colour of the ring around the avatar if there are stories that the user hasn't seen. */
export const NEW_STORIES_COLOR = '#1dd44c';

export type StoryState = 'none' | 'unseen' | 'seen';

const DAY_MS = 24 * 60 * 60_000;

/** When the story expires, by the phone's clock. */
type WithExpiry = { expiresAt?: number };

/**
 * Adds the time at which the story expires. If that has passed already, the phone's clock must be wrong, since the
 * server only returns active stories. Then the story doesn't expire.
 */
export function withExpiry(story: Story): Story & WithExpiry {
  const expiresAt = toTimestamp(story.published_at) + DAY_MS;
  return expiresAt > Date.now() ? { ...story, expiresAt } : story;
}

/** False for a story of a cached list that has expired since the list was loaded. */
export const isNotExpired = ({ expiresAt = Infinity }: Story & WithExpiry) => Date.now() < expiresAt;

/** Stored authors are not checked, so their list may be missing. */
export const activeStories = (author: StoryAuthor | undefined): Story[] =>
  Array.isArray(author?.stories) ? author.stories.filter(isNotExpired) : [];

/** `views` contains only the signed-in user's own views. */
const isUnseen = ({ views }: Story) => views?.length === 0;

export function storyState(author: StoryAuthor | undefined): StoryState {
  const stories = activeStories(author);
  if (stories.length === 0) return 'none';
  return stories.some(isUnseen) ? 'unseen' : 'seen';
}

/** The person's entry in the stories tray at the top of Home, unless all of their stories have expired. */
export const findInTray = (user_id: number | undefined): StoryAuthor | undefined =>
  storage.stories.get()?.find((author) => author.user_id === user_id && storyState(author) !== 'none');

/** The person with their stories. The signed-in user's own entry is stored separately. */
const storyAuthor = (user_id: number | undefined): StoryAuthor | undefined =>
  user_id && user_id === session.state().user.user_id ? storage.userStories.get() : findInTray(user_id);

function subscribeToStories(listener: () => void) {
  const subscriptions = [
    onStoredChange(storage.stories.key, listener),
    onStoredChange(storage.userStories.key, listener),
    session.subscribe(listener),
  ];
  return () => subscriptions.forEach((unsubscribe) => unsubscribe());
}

/**
 * The state of a person's stories, and a function that opens them. Re-renders only if the state of this person changes.
 */
export function usePersonStories(user_id: number | undefined): { state: StoryState; open: () => void } {
  const { push } = useAppNavigation();
  const state = useSyncExternalStore(subscribeToStories, () => storyState(storyAuthor(user_id)));
  const open = () => {
    const author = storyAuthor(user_id);
    if (author) push('StoryDetails', { story: author, storiesList: [author] });
  };
  return { state, open };
}
