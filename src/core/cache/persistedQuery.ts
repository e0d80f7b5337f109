import { hashKey, type Query, type QueryKey } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { session } from '../session/session';
import { queryClient } from './queryClient';

/** Reads and writes the stored data of a query, usually a key of `storage`. */
type PersistedValue<Value> = { get(): Value | undefined; set(value: NoInfer<Value>): void };

/** The `dataUpdatedAt` of data that was restored from the storage and not reloaded since. */
export const RESTORED_FROM_DISK = 0;

/** Writing is delayed. Otherwise each like would write the whole feed. */
const WRITE_AFTER_MS = 2000;

const persistedValues = new Map<string, PersistedValue<unknown>>();

/**
 * Options for a query whose data should be there at the next start, even offline. The query works as usual: every
 * change of its cache entry is stored automatically.
 *
 *     queryOptions({ ...persistedQuery(audienceKeys.mutedNumber, storage.mutedNumber), queryFn })
 */
export function persistedQuery<Key extends QueryKey, Value>(queryKey: Key, stored: PersistedValue<Value>) {
  persistedValues.set(hashKey(queryKey), stored as PersistedValue<unknown>);
  return { queryKey, initialData: () => stored.get(), initialDataUpdatedAt: RESTORED_FROM_DISK };
}

/** A `staleTime` for data that is loaded once per session. */
export const untilLoaded = ({ state }: Pick<Query, 'state'>) =>
  state.dataUpdatedAt === RESTORED_FROM_DISK ? 0 : Infinity;

const unwrittenHashes = new Set<string>();

function write() {
  const hashes = [...unwrittenHashes];
  unwrittenHashes.clear();
  if (!session.state().access_token) return; // after a sign-out, nothing of the user may be stored
  for (const hash of hashes) {
    const value = queryClient.getQueryCache().get(hash)?.state.data;
    if (value !== undefined) persistedValues.get(hash)?.set(value);
  }
}

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'success') return;
  if (!persistedValues.has(event.query.queryHash)) return;
  unwrittenHashes.add(event.query.queryHash);
  setTimeout(write, WRITE_AFTER_MS);
});
AppState.addEventListener('change', write); // also on "inactive": iOS may end the app without a further event
