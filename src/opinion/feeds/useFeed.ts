import { useEffect, useReducer, useRef } from 'react';
import type { FlatList } from 'react-native';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { onStoredChange } from '@/core/storage/stored';
import { isLessMotion } from '@/core/theme/motion';
import { type FeedName, feeds, loadFeedPage } from './feeds';
import { moveMark } from './lastOpinions';
import { snapshotOf } from './snapshots';
import { type Place, useOpinionList } from './useOpinionList';

/** The age of a list of which no page was loaded in this run. */
const OF_LAST_RUN = 0;

/** Scrolls once the list is drawn: with its new rows, and a hidden one, which has no view, when it is shown again. */
function useScrollToTop() {
  const ref = useRef<FlatList<Place>>(null);
  const [times, scrollToTop] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (times > 0) ref.current?.scrollToOffset({ offset: 0, animated: !isLessMotion() });
  }, [times]);
  return { ref, scrollToTop };
}

/**
 * A feed shows its snapshot and asks for nothing until it is pulled, read to its end, or told to: by `reload`, its
 * flag, or an invalidation of its key. It then starts over with page 1, at its top.
 */
export function useFeed(name: FeedName, reload = false) {
  const { mark, promoted, refreshFlag } = feeds[name];
  const queryKey = opinionKeys.list(name);
  const list = useOpinionList(queryKey, (page, signal) => loadFeedPage(name, page, signal), {
    initialData: () => snapshotOf(name),
    initialDataUpdatedAt: OF_LAST_RUN,
    staleTime: Infinity,
    pages: 1,
  });
  const { query, queryHash } = list;
  const { refetch } = query;
  const { ref, scrollToTop } = useScrollToTop();

  useEffect(
    () =>
      queryClient.getQueryCache().subscribe((event) => {
        if (event.type !== 'updated' || event.query.queryHash !== queryHash) return;
        if (event.action.type === 'fetch' && !event.action.meta?.fetchMore) scrollToTop();
      }),
    [queryHash, scrollToTop],
  );

  useEffect(() => {
    if (reload) void refetch();
  }, [refetch, reload]);

  useEffect(() => {
    if (!refreshFlag) return;
    const follow = () => void (refreshFlag.get() && refetch());
    follow();
    return onStoredChange(refreshFlag.key, follow);
  }, [refetch, refreshFlag]);

  function refresh() {
    if (mark) moveMark(mark);
    if (promoted) void queryClient.refetchQueries({ queryKey: promoted.queryKey });
    return refetch();
  }

  /** The back end's pages have shifted since the last run: a snapshot can't be gone on with. */
  function onEnd() {
    if (queryClient.getQueryState(queryKey)?.dataUpdatedAt === OF_LAST_RUN) void refetch();
    else void query.fetchNextPage({ cancelRefetch: false });
  }

  return { list, ref, scrollToTop, refresh, onEnd, isReloading: query.isRefetching };
}
