import { infiniteQueryOptions, queryOptions, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { pagingOptions } from '@/core/api/pages';
import { storiesListKeys } from '@/core/cache/keys';
import { fetchStories, fetchUserStories } from './api';

/** At the start the tray, the rings and the phone's copy all ask within moments: one load serves them. */
const staleTime = 10_000;

/** The signed-in user's own stories. */
export const ownStories = queryOptions({ queryKey: storiesListKeys.UserStories, queryFn: fetchUserStories, staleTime });

/** The tray, page by page. */
export const storyTray = infiniteQueryOptions({
  queryKey: storiesListKeys.Stories,
  queryFn: ({ pageParam }) => fetchStories(pageParam),
  ...pagingOptions,
  staleTime,
});

export const useUserStories = () => useQuery(ownStories);
export const useStories = () => useInfiniteQuery(storyTray);
