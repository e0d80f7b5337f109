import type { InfiniteData } from '@tanstack/react-query';
import { storyState } from '@/core/people/personStories';
import type { PageResult } from '@/core/records/page';
import type { StoryAuthor } from '@/core/records/stories';
import { uniquePeople } from '@/core/records/uniqueBy';

/** Who stands in the tray: some of those loaded have no story left. */
export const authorsWithStories = (tray: InfiniteData<PageResult<StoryAuthor>> | undefined): StoryAuthor[] =>
  uniquePeople(tray?.pages.flatMap(({ data }) => data) ?? []).filter((author) => storyState(author) !== 'none');
