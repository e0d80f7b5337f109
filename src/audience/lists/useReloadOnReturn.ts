import { useFocusEffect } from '@react-navigation/native';
import { focusManager, type Query, type QueryKey } from '@tanstack/react-query';
import { useCallback } from 'react';
import { queryClient } from '@/core/cache/queryClient';
import { useLatest } from '@/core/ui/useLatest';

const OLD_MS = 5 * 60_000;

/** A longer list keeps its rows: to reload all its pages would cost too much data. */
const MAX_PAGES = 3;

const pageCount = ({ state }: Query) => (state.data as { pages?: unknown[] } | undefined)?.pages?.length ?? 0;

const needsReload = (query: Query) => Date.now() - query.state.dataUpdatedAt > OLD_MS && pageCount(query) <= MAX_PAGES;

/** Reloads these queries if they are old when the user returns to the screen, also from another app. */
export function useReloadOnReturn(queryKeys: QueryKey[]) {
  const reload = useLatest(() => {
    for (const queryKey of queryKeys)
      void queryClient.refetchQueries(
        { queryKey, exact: true, type: 'active', predicate: needsReload },
        { cancelRefetch: false },
      );
  });
  useFocusEffect(
    useCallback(() => {
      reload.current();
      return focusManager.subscribe((isFocused) => void (isFocused && reload.current()));
    }, [reload]),
  );
}
