import type { UseInfiniteQueryResult } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { showDefaultFailure } from './showFailure';

/**
 * If a search fails, shows the error and restores the previous search. The query must use `keepPreviousData`, so that
 * the previous rows stay visible during the search.
 */
export function useRevertFailedSearch(
  query: UseInfiniteQueryResult,
  search: string,
  setSearch: (search: string) => void,
) {
  const { error, isSuccess, isPlaceholderData } = query;
  const lastLoadedSearch = useRef<string>(undefined);
  useEffect(() => {
    if (isSuccess && !isPlaceholderData) lastLoadedSearch.current = search;
    const previous = lastLoadedSearch.current;
    const canRestore = previous !== undefined && previous !== search;
    if (error && canRestore) {
      showDefaultFailure(error);
      setSearch(previous);
    }
  }, [error, isSuccess, isPlaceholderData, search, setSearch]);
}
