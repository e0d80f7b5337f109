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
  const lastSuccess = useRef<string>(undefined);
  useEffect(() => {
    if (isSuccess && !isPlaceholderData) lastSuccess.current = search;
    else if (error && lastSuccess.current !== undefined && lastSuccess.current !== search) {
      showDefaultFailure(error);
      setSearch(lastSuccess.current);
    }
  }, [error, isSuccess, isPlaceholderData, search, setSearch]);
}
