import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { fromPageOne } from '@/core/api/pages';
import { storiesListKeys } from '@/core/cache/keys';
import { fetchStories, fetchUserStories } from './api';

/** The signed-in user's own stories. */
export const useUserStories = () => useQuery({ queryKey: storiesListKeys.UserStories, queryFn: fetchUserStories });

/** The tray, page by page. */
export const useStories = () =>
  useInfiniteQuery({
    queryKey: storiesListKeys.Stories,
    queryFn: ({ pageParam }) => fetchStories(pageParam),
    ...fromPageOne,
  });
