import { QueryClient } from '@tanstack/react-query';
import { isFinal } from '../api/retry';

/** What the back end last said, in memory. Nothing is dropped by age; the end of a session empties it. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      gcTime: Infinity,
      // A request that can't leave the phone fails like any other: otherwise the screen would wait without a word.
      networkMode: 'always',
      retry: (failures, failure) => failures < 3 && !isFinal(failure),
      refetchOnWindowFocus: false,
    },
  },
});

export function clearCache(): void {
  queryClient.clear();
}
