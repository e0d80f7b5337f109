import type { UseInfiniteQueryResult } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { showDefaultFailure } from './showFailure';

/**
 * A search that fails is told, and gives way to the one before it. Its rows have stayed meanwhile: the query has
 * `keepPreviousData`.
 */
export function useRevertFailedSearch(
  query: UseInfiniteQueryResult,
  search: string,
  setSearch: (search: string) => void,
) {
  const { error, isSuccess, isPlaceholderData } = query;
  const found = useRef<string>(undefined);
  useEffect(() => {
    if (isSuccess && !isPlaceholderData) found.current = search;
    else if (error && found.current !== undefined && found.current !== search) {
      showDefaultFailure(error);
      setSearch(found.current);
    }
  }, [error, isSuccess, isPlaceholderData, search, setSearch]);
}
