import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { onStoredChange } from '@/core/storage/stored';
import { type FeedName, feeds, loadFeedPage } from './feeds';
import { moveMark } from './lastOpinions';
import { snapshotOf } from './snapshots';
import { type Place, useOpinionList } from './useOpinionList';

/** The age of a list of which no page was loaded in this run. */
const OF_LAST_RUN = 0;

const reloadFeed = (name: FeedName) => queryClient.refetchQueries({ queryKey: opinionKeys.list(name) });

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
  const ref = useRef<FlatList<Place>>(null);
  const scrollToTop = () => ref.current?.scrollToOffset({ offset: 0, animated: true });

  useEffect(
    () =>
      queryClient.getQueryCache().subscribe((event) => {
        if (event.type !== 'updated' || event.query.queryHash !== queryHash) return;
        if (event.action.type === 'fetch' && !event.action.meta?.fetchMore)
          ref.current?.scrollToOffset({ offset: 0, animated: true });
      }),
    [queryHash],
  );

  useEffect(() => {
    if (reload) void reloadFeed(name);
  }, [name, reload]);

  useEffect(() => {
    if (!refreshFlag) return;
    const follow = () => void (refreshFlag.get() && reloadFeed(name));
    follow();
    return onStoredChange(refreshFlag.key, follow);
  }, [name, refreshFlag]);

  function refresh() {
    if (mark) moveMark(mark);
    if (promoted) void queryClient.refetchQueries({ queryKey: promoted.queryKey });
    return reloadFeed(name);
  }

  /** The back end's pages have shifted since the last run: a snapshot can't be gone on with. */
  function onEnd() {
    if (queryClient.getQueryState(queryKey)?.dataUpdatedAt === OF_LAST_RUN) void reloadFeed(name);
    else void query.fetchNextPage({ cancelRefetch: false });
  }

  return { list, ref, scrollToTop, refresh, onEnd, isReloading: query.isRefetching };
}
