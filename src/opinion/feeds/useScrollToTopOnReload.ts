import { useEffect, useReducer, useRef, useState } from 'react';
import type { FlatList } from 'react-native';
import { queryClient } from '@/core/cache/queryClient';
import { prefersReducedMotion } from '@/core/theme/motion';
import type { ListOfOpinions, OpinionRow } from './useOpinionList';

/** Scrolls once the list is drawn: with its new rows, and a hidden one, which has no view, when it is shown again. */
function useScrollToTop() {
  const ref = useRef<FlatList<OpinionRow>>(null);
  const [times, scrollToTop] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (times > 0) ref.current?.scrollToOffset({ offset: 0, animated: !prefersReducedMotion() });
  }, [times]);
  return { ref, scrollToTop };
}

/**
 * `starts`: how often the list has dropped pages to start over. Each start gets a new list: the old one remembers where
 * its rows stood, and would leave blank what it believes to be out of view. `news`: the rows of the first page that are
 * later than its first one was.
 */
function useStarts(pages: { data: OpinionRow[] }[]) {
  const ids = pages[0]?.data.map(({ sond_id }) => sond_id) ?? [];
  const [first] = ids;
  const [last, setLast] = useState({ count: pages.length, first, starts: 0, news: [] as number[] });
  if (pages.length !== last.count || first !== last.first)
    setLast({
      count: pages.length,
      first,
      starts: last.starts + Number(pages.length < last.count),
      news: ids.filter((id) => last.first && id > last.first),
    });
  return last;
}

/** For a list that is reloaded from page 1 (`pages: 1`): it then goes to its top. `starts` is the key of what draws it. */
export function useScrollToTopOnReload({ query, queryHash }: ListOfOpinions) {
  const { ref, scrollToTop } = useScrollToTop();
  const { starts, news } = useStarts(query.data?.pages ?? []);
  useEffect(
    () =>
      queryClient.getQueryCache().subscribe((event) => {
        if (event.type !== 'updated' || event.query.queryHash !== queryHash) return;
        if (event.action.type === 'fetch' && !event.action.meta?.fetchMore) scrollToTop();
      }),
    [queryHash, scrollToTop],
  );
  return { ref, scrollToTop, starts, news };
}
