import { useEffect, useReducer, useRef, useState } from 'react';
import type { FlatList } from 'react-native';
import { queryClient } from '@/core/cache/queryClient';
import { prefersReducedMotion } from '@/core/theme/motion';
import type { ListOfOpinions, OpinionRow } from './useOpinionList';

/** Scrolls in an effect, when the list has rendered its new rows. A hidden list scrolls when it is shown again. */
function useScrollToTop() {
  const ref = useRef<FlatList<OpinionRow>>(null);
  const [requests, scrollToTop] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (requests > 0) ref.current?.scrollToOffset({ offset: 0, animated: !prefersReducedMotion() });
  }, [requests]);
  return { ref, scrollToTop };
}

/**
 * `resetCount`: how often the list was reset to page 1. Use it as the `key` of the list: a reused FlatList keeps the
 * old row offsets and stays blank. `newIds`: the opinions on page 1 that are newer than the first row was before.
 */
function useResets(pages: { data: OpinionRow[] }[]) {
  const ids = pages[0]?.data.map(({ sond_id }) => sond_id) ?? [];
  const [first] = ids;
  const [last, setLast] = useState({ count: pages.length, first, resetCount: 0, newIds: [] as number[] });
  if (pages.length !== last.count || first !== last.first)
    setLast({
      count: pages.length,
      first,
      resetCount: last.resetCount + Number(pages.length < last.count),
      newIds: ids.filter((id) => last.first && id > last.first),
    });
  return last;
}

/** For a list whose reload fetches only page 1 (`pages: 1`): each reload scrolls it to the top. */
export function useScrollToTopOnReload({ query, queryHash }: ListOfOpinions) {
  const { ref, scrollToTop } = useScrollToTop();
  const { resetCount, newIds } = useResets(query.data?.pages ?? []);
  useEffect(
    () =>
      queryClient.getQueryCache().subscribe((event) => {
        if (event.type !== 'updated' || event.query.queryHash !== queryHash) return;
        if (event.action.type === 'fetch' && !event.action.meta?.fetchMore) scrollToTop();
      }),
    [queryHash, scrollToTop],
  );
  return { ref, scrollToTop, resetCount, newIds };
}
