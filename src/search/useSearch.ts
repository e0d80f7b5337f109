import { type Query, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { searchKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { RouteParams } from '@/core/navigation/routes';
import type { PageResult } from '@/core/records/page';
import { withoutAtSign } from '@/core/text/matchesSearch';
import { searchCounts } from './api';
import { addToHistory } from './history';

export const MIN_LENGTH = 3;

export const isSearchable = (text: string) => withoutAtSign(text).length >= MIN_LENGTH;

/** The text is trimmed: a tapped hashtag arrives with the space before it. */
const fieldOf = (text: string | null | undefined) => ({
  text: text?.trim() ?? '',
  isSearched: isSearchable(text ?? ''),
});

/** The text in the search field, and the search for it. Typing ends the search and removes its results. */
export function useSearch(params: RouteParams['Search']) {
  const [field, setField] = useState(fieldOf(params?.text));
  // Each navigation to this screen brings a new `params` object, even a second tap on the same hashtag.
  const [latestParams, setLatestParams] = useState(params);
  if (latestParams !== params) {
    setLatestParams(params);
    setField(fieldOf(params?.text));
  }
  useEffect(() => {
    const { text, isSearched } = fieldOf(params?.text);
    if (isSearched) addToHistory(text);
  }, [params]);

  const searched = field.isSearched ? withoutAtSign(field.text) : '';
  const { data: counts, isFetching } = useQuery({
    queryKey: searchKeys.counts(searched),
    queryFn: ({ signal }) => searchCounts(searched, signal),
    enabled: field.isSearched,
    gcTime: 0,
    retry: false,
  });

  /** Runs a search, unless the text is too short. */
  function searchInfo(text: string) {
    const next = fieldOf(text);
    if (!next.isSearched) return;
    setField(next);
    addToHistory(next.text);
    if (withoutAtSign(next.text) === searched) searchAgain(searched);
  }

  return {
    text: field.text,
    setText: (text: string) => setField({ text, isSearched: false }),
    run: searchInfo,
    /** The searched text. Empty if there is no search. */
    searched,
    /** The number of results of each tab. Undefined until loaded. */
    counts,
    isLoading: isFetching,
  };
}

export const reloadTabCounts = (search: string) => queryClient.refetchQueries({ queryKey: searchKeys.counts(search) });

/** Reloads the counts if they failed. Otherwise a list that loads on retry would have no count in its tab. */
export const reloadFailedTabCounts = (search: string) =>
  queryClient.refetchQueries({ queryKey: searchKeys.counts(search), predicate: ({ state }) => !!state.error });

/** Whether the user sees no results: the list is empty or has failed. */
const isWithoutRows = ({ state }: Query) =>
  !state.data || (state.data as { pages?: PageResult<unknown>[] }).pages?.[0]?.data.length === 0;

/** Repeats a search for the same text. Reloads the counts, but only those lists that show no results. */
function searchAgain(search: string) {
  void reloadTabCounts(search);
  void queryClient.refetchQueries({ queryKey: searchKeys.text(search), predicate: isWithoutRows });
}
