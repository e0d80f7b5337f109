import type { InfiniteData } from '@tanstack/react-query';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import { isNotExpired } from '@/core/people/personStories';
import type { PageResult } from '@/core/records/page';
import type { Story, StoryAuthor } from '@/core/records/stories';
import { perSession } from '@/core/session/perSession';

/** A list may be loaded before the back end has heard of a view, and some reports never arrive. */
const seen = perSession(() => new Set<number>());

export const withSeen = (story: Story): Story =>
  story.views?.length === 0 && seen().has(story.story_id) ? { ...story, views: [{}] } : story;

type Authors = InfiniteData<PageResult<StoryAuthor>>;

/** Changes the people of the tray as they stand in the cache, from which every ring takes its colour. */
function changeAuthors(change: (authors: StoryAuthor[]) => StoryAuthor[]) {
  updateCacheEntry<Authors>(storiesListKeys.Stories, (tray) => ({
    ...tray,
    pages: tray.pages.map((page) => ({ ...page, data: change(page.data) })),
  }));
}

/** Turns every ring of their author at once. */
export function markSeen(stories: readonly Story[]): void {
  stories.forEach(({ story_id }) => seen().add(story_id));
  updateCacheEntry<Story[]>(storiesListKeys.UserStories, (own) => own.map(withSeen));
  changeAuthors((authors) => authors.map((author) => ({ ...author, stories: author.stories.map(withSeen) })));
}

/** Those whose day is over leave the tray, also where no new ones can be loaded. */
export function removeExpired(): void {
  updateCacheEntry<Story[]>(storiesListKeys.UserStories, (own) => own.filter(isNotExpired));
  changeAuthors((authors) => authors.map((author) => ({ ...author, stories: author.stories.filter(isNotExpired) })));
}

/** For one whose stories the user has muted. */
export async function removeAuthor(user_id: number): Promise<void> {
  await queryClient.cancelQueries({ queryKey: storiesListKeys.Stories }); // it would bring the author back
  changeAuthors((authors) => authors.filter((author) => author.user_id !== user_id));
  void queryClient.invalidateQueries({ queryKey: storiesListKeys.Stories });
}
