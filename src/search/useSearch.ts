import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { searchKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { RouteParams } from '@/core/navigation/routes';
import { withoutAtSign } from '@/core/text/matchesSearch';
import { searchCounts } from './api';
import { remember } from './history';

export const SHORTEST = 3;

export const isSearchable = (text: string) => withoutAtSign(text).length >= SHORTEST;

/** A hashtag comes with the blank before it. */
const boxOf = (text: string | null | undefined) => ({ text: text?.trim() ?? '', isSearched: isSearchable(text ?? '') });

/**
 * The text in the box, and the search for it. There is never a search for another text: typing ends it, and what it
 * had loaded or still waits for is dropped.
 */
export function useSearch(params: RouteParams['Search']) {
  const [box, setBox] = useState(boxOf(params?.text));
  // Every visit brings parameters of its own, also the second tap on the same hashtag.
  const [visit, setVisit] = useState(params);
  if (visit !== params) {
    setVisit(params);
    setBox(boxOf(params?.text));
  }
  useEffect(() => {
    const { text, isSearched } = boxOf(params?.text);
    if (isSearched) remember(text);
  }, [params]);

  const searched = box.isSearched ? withoutAtSign(box.text) : '';
  const { data: counts, isFetching } = useQuery({
    queryKey: searchKeys.counts(searched),
    queryFn: ({ signal }) => searchCounts(searched, signal),
    enabled: box.isSearched,
    gcTime: 0,
    retry: false,
  });

  function searchInfo(text: string) {
    const next = boxOf(text);
    if (!next.isSearched) return;
    setBox(next);
    remember(next.text);
    if (withoutAtSign(next.text) === searched) searchAgain(searched);
  }

  return {
    text: box.text,
    setText: (text: string) => setBox({ text, isSearched: false }),
    searchInfo,
    /** Empty = none. */
    searched,
    /** Nothing until they are known. */
    counts,
    isLoading: isFetching,
  };
}

export const reloadCounts = (search: string) => queryClient.refetchQueries({ queryKey: searchKeys.counts(search) });

/** Otherwise a list that loads at its second try would stand under an unknown count. */
export const reloadFailedCounts = (search: string) =>
  queryClient.refetchQueries({ queryKey: searchKeys.counts(search), predicate: ({ state }) => !!state.error });

/** The lists stay as they are, unless they have failed. */
function searchAgain(search: string) {
  void reloadCounts(search);
  void queryClient.refetchQueries({ queryKey: searchKeys.text(search), predicate: ({ state }) => !state.data });
}
