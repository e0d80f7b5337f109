import type { InfiniteData } from '@tanstack/react-query';
import { storiesListKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import { isNotExpired } from '@/core/people/personStories';
import type { PageResult } from '@/core/records/page';
import type { Story, StoryAuthor } from '@/core/records/stories';
import { perSession } from '@/core/session/perSession';

/**
 * The ids of stories opened in this session. A reloaded list may not contain these views yet, and a failed report is
 * not repeated.
 */
const seen = perSession(() => new Set<number>());

/** Adds a view to a story that the user has seen in this session. An empty `views` means "not seen yet". */
export const withSeen = (story: Story): Story =>
  story.views?.length === 0 && seen().has(story.story_id) ? { ...story, views: [{}] } : story;

type Authors = InfiniteData<PageResult<StoryAuthor>>;

/**
 * Changes the cached authors in the tray, the row of stories at the top of Home. All rings around avatars take their
 * colour from these records.
 */
function changeAuthors(change: (authors: StoryAuthor[]) => StoryAuthor[]) {
  updateCacheEntry<Authors>(storiesListKeys.Stories, (tray) => ({
    ...tray,
    pages: tray.pages.map((page) => ({ ...page, data: change(page.data) })),
  }));
}

/** Marks stories as seen, which updates the rings around their author's avatar at once. */
export function markSeen(stories: readonly Story[]): void {
  stories.forEach(({ story_id }) => seen().add(story_id));
  updateCacheEntry<Story[]>(storiesListKeys.UserStories, (own) => own.map(withSeen));
  changeAuthors((authors) => authors.map((author) => ({ ...author, stories: author.stories.map(withSeen) })));
}

/** Removes expired stories from the cache, also while offline. */
export function removeExpired(): void {
  updateCacheEntry<Story[]>(storiesListKeys.UserStories, (own) => own.filter(isNotExpired));
  changeAuthors((authors) => authors.map((author) => ({ ...author, stories: author.stories.filter(isNotExpired) })));
}

/** Removes an author whose stories the user has muted. */
export async function removeAuthor(user_id: number): Promise<void> {
  await queryClient.cancelQueries({ queryKey: storiesListKeys.Stories }); // a running load would add the author again
  changeAuthors((authors) => authors.filter((author) => author.user_id !== user_id));
  void queryClient.invalidateQueries({ queryKey: storiesListKeys.Stories });
}
