import { notifyManager } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { queryClient } from './queryClient';

const subscribe = (onChange: () => void) => queryClient.getQueryCache().subscribe(notifyManager.batchCalls(onChange));

/**
 * The value that `read` finds in the query cache. Unlike `useQuery`, this hook doesn't abort a running load when its
 * component disappears. `read` must return a primitive value or a cached object.
 */
export const useCached = <Value>(read: () => Value): Value => useSyncExternalStore(subscribe, read);
