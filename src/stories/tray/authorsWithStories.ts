import type { InfiniteData } from '@tanstack/react-query';
import { storyState } from '@/core/people/personStories';
import type { PageResult } from '@/core/records/page';
import type { StoryAuthor } from '@/core/records/stories';
import { uniquePeople } from '@/core/records/uniqueBy';

/** The people shown in the tray. Loaded people without stories are left out. */
export const authorsWithStories = (tray: InfiniteData<PageResult<StoryAuthor>> | undefined): StoryAuthor[] =>
  uniquePeople(tray?.pages.flatMap(({ data }) => data) ?? []).filter((author) => storyState(author) !== 'none');
