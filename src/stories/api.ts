import { call } from '@/core/api/call';
import { loadPage } from '@/core/api/pages';
import type { OwnStoriesAnswer, StoryAuthor } from '@/core/records/stories';

/** The signed-in user's own stories. */
export const fetchUserStories = async () => (await call<OwnStoriesAnswer>('api/story')).user_stories;

/** A page of the tray: the people around the user, some of them without a story left. */
export const fetchStories = (page: number) => loadPage<StoryAuthor>('api/story', 'data', page);
