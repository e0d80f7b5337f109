import { call } from '@/core/api/call';
import { isUser, rowsOf } from '@/core/api/checks';
import { loadPage } from '@/core/api/pages';
import type { OwnStoriesAnswer, StoryAuthor } from '@/core/records/stories';
import { isRows } from '@/core/storage/stored';

/** The signed-in user's own stories. */
export const fetchUserStories = async () => rowsOf((await call<OwnStoriesAnswer>('api/story')).user_stories);

const isAuthor = (author: StoryAuthor) => isUser(author) && isRows(author.stories);

/** A page of the tray: the people around the user, some of them without a story left. */
export const fetchStories = (page: number) => loadPage('api/story', 'data', page, { isWhole: isAuthor });
