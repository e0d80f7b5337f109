import { hashKey, type Query, type QueryKey } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { session } from '../session/session';
import { queryClient } from './queryClient';

/** Where the phone keeps something of the back end for its next start. */
export type Place<Value> = { get(): Value | undefined; set(value: NoInfer<Value>): void };

/** The age of what the last run has left. */
export const RESTORED_FROM_DISK = 0;

/** A whole feed is written for one like: several changes in a row are one writing. */
const WRITE_AFTER_MS = 2000;

const places = new Map<string, Place<unknown>>();

/**
 * For what is there at the next start before it is loaded, also without a network. Its home is the cache: the phone
 * follows that, whoever changes it, and a load that fails leaves what was there.
 *
 *     queryOptions({ ...kept(audienceKeys.mutedNumber, storage.mutedNumber), queryFn })
 */
export function persistedQuery<Key extends QueryKey, Value>(queryKey: Key, place: Place<Value>) {
  places.set(hashKey(queryKey), place as Place<unknown>);
  return { queryKey, initialData: () => place.get(), initialDataUpdatedAt: RESTORED_FROM_DISK };
}

/** The `staleTime` of what need not be loaded more than once in a session. */
export const untilLoaded = ({ state }: Pick<Query, 'state'>) =>
  state.dataUpdatedAt === RESTORED_FROM_DISK ? 0 : Infinity;

const unwritten = new Set<string>();

function write() {
  const hashes = [...unwritten];
  unwritten.clear();
  if (!session.state().access_token) return;
  for (const hash of hashes) {
    const value = queryClient.getQueryCache().get(hash)?.state.data;
    if (value !== undefined) places.get(hash)?.set(value);
  }
}

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'success' || !places.has(event.query.queryHash)) return;
  unwritten.add(event.query.queryHash);
  setTimeout(write, WRITE_AFTER_MS);
});
AppState.addEventListener('change', write); // an iPhone may end an app from where it is merely "inactive"
