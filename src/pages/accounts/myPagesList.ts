import { type InfiniteData, infiniteQueryOptions, useInfiniteQuery } from '@tanstack/react-query';
import { pagingOptions } from '@/core/api/pages';
import { pageKeys } from '@/core/cache/keys';
import { persistedQuery } from '@/core/cache/persistedQuery';
import { queryClient } from '@/core/cache/queryClient';
import type { PageResult } from '@/core/records/page';
import type { PageEntry } from '@/core/records/pages';
import { persisted } from '@/core/store/persisted';
import { uniqueRows } from '@/core/ui/PagedList';
import { fetchMyPages, hasPageRecord } from '../api';

type Pages = InfiniteData<PageResult<PageEntry>, number>;

const storedPages = persisted.part('ReducerPage'); // an old name, which stored data still contains

const myPagesQuery = infiniteQueryOptions({
  ...persistedQuery(pageKeys.mine, {
    get(): Pages | undefined {
      const data = storedPages.get().pages.filter(hasPageRecord);
      return data.length > 0 ? { pages: [{ data, nextPage: null, prevPage: null }], pageParams: [1] } : undefined;
    },
    set: ({ pages }) => storedPages.set({ pages: pages.flatMap(({ data }) => data) }),
  }),
  queryFn: ({ pageParam, signal }) => fetchMyPages(pageParam, signal),
  ...pagingOptions,
});

export const idOfPage = ({ page }: PageEntry) => page.user_id;

export function useMyPages() {
  const query = useInfiniteQuery(myPagesQuery);
  // After `addToMyPages`, the next rows from the server may contain the new page again.
  return { query, pages: uniqueRows(query.data?.pages ?? [], idOfPage) };
}

/** Appends a new page to the cached list, so that it shows before the list is reloaded. */
export const addToMyPages = (entry: PageEntry) =>
  queryClient.setQueryData(myPagesQuery.queryKey, (list) => {
    if (!list) return undefined;
    const last = list.pages.at(-1)!;
    return { ...list, pages: [...list.pages.slice(0, -1), { ...last, data: [...last.data, entry] }] };
  });

/** Cancels a running load first, since its answer may be older than the change. */
export async function reloadMyPages() {
  await queryClient.cancelQueries({ queryKey: pageKeys.mine });
  await queryClient.invalidateQueries({ queryKey: pageKeys.mine });
}
