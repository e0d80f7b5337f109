import { useInfiniteQuery } from '@tanstack/react-query';
import { fromPageOne } from '@/core/api/pages';
import { pageKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { PageEntry } from '@/core/records/pages';
import { uniqueBy } from '@/core/records/uniqueBy';
import { persisted } from '@/core/store/persisted';
import { usePageReducer } from '@/core/store/sliceHooks';
import { fetchMyPages, namesPage } from '../api';

// The rows live in the persisted slice, so that they show at once; the query only knows how far they are loaded.

async function load({ pageParam, signal }: { pageParam: number; signal: AbortSignal }) {
  const { data, ...place } = await fetchMyPages(pageParam, signal);
  persisted.dispatch({ type: pageParam === 1 ? 'FETCH_PAGES' : 'FETCH_MORE_PAGES', payload: data });
  return { ...place, data: [] };
}

export const idOfPage = ({ page }: PageEntry) => page.user_id;

export function useMyPages() {
  const query = useInfiniteQuery({ queryKey: pageKeys.mine, queryFn: load, gcTime: 0, ...fromPageOne });
  const entries = usePageReducer().state.pages.filter(namesPage);
  // A page that was just made comes again with the last rows.
  return { query, pages: uniqueBy(entries, idOfPage) };
}

/** A load under way is called off: its answer may be older than the change. */
export async function reloadMyPages() {
  await queryClient.cancelQueries({ queryKey: pageKeys.mine });
  await queryClient.invalidateQueries({ queryKey: pageKeys.mine });
}
