import { hitFullTimeout, isPermanent } from '../api/ApiFailure';
import { type InfiniteData, type Query, QueryClient } from '@tanstack/react-query';

/** What the back end last said, in memory. Nothing is dropped by age; the end of a session empties it. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      gcTime: Infinity,
      // A request that can't leave the phone fails like any other: otherwise the screen would wait without a word.
      networkMode: 'always',
      retry: (failures, failure) => failures < 3 && !isPermanent(failure) && !hitFullTimeout(failure),
      refetchOnWindowFocus: false,
    },
    mutations: { networkMode: 'always' },
  },
});

export function clearCache(): void {
  queryClient.clear();
}

const latest = new WeakMap<Query, InfiniteData<unknown>>();

/**
 * The library puts a further page behind the earlier ones as they stood when it was asked for. Whatever has changed in
 * them since, such as a new comment on an opinion, would be lost: so they are put back.
 */
queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || !event.query.state.data?.pages) return;
  const { query, action } = event;
  const data = query.state.data as InfiniteData<unknown>;
  const earlier = latest.get(query)?.pages;
  latest.set(query, data);

  const isFurtherPage = action.type === 'success' && !action.manual && query.state.fetchMeta?.fetchMore;
  if (isFurtherPage && earlier?.some((page, index) => page !== data.pages[index])) {
    query.setState({ data: { ...data, pages: [...earlier, ...data.pages.slice(earlier.length)] } });
  }
});
