import type { NavigationState, PartialState } from '@react-navigation/native';
import { hashKey, type Query, type QueryKey } from '@tanstack/react-query';
import { queryClient } from '@/core/cache/queryClient';
import { type RecordIds, recordKeys } from '@/core/cache/recordKeys';
import { navigationRef } from './deepLinks';

// A push or a notification names records that have changed: its link or its fields contain their ids. If the visible
// screen shows such a record, it is reloaded at once, otherwise when the user next sees it.

/** A longer list keeps its rows: to reload all its pages would cost too much data. */
const MAX_PAGES = 3;

/** A first load that has failed also counts as invalidated. It is left to the "Try again" button on the screen. */
const isOutdated = ({ state: { data, isInvalidated } }: Query) =>
  isInvalidated && data !== undefined && ((data as { pages?: unknown[] }).pages?.length ?? 0) <= MAX_PAGES;

type State = NavigationState | PartialState<NavigationState>;

function idsIn(state: State | undefined): RecordIds {
  const route = state?.routes[state.index ?? 0];
  return route ? { ...route.params, ...idsIn(route.state) } : {};
}

/** The ids in the parameters of the visible screen. A screen with tabs has them itself, not its visible tab. */
export const visibleIds = () => idsIn(navigationRef.isReady() ? navigationRef.getRootState() : undefined);

const reload = (queryKey: QueryKey, cancelRefetch: boolean) =>
  void queryClient.refetchQueries({ queryKey, type: 'active', predicate: isOutdated }, { cancelRefetch });

/** Reloads what the visible screen shows, if it is outdated. */
export function reloadVisible() {
  for (const queryKey of recordKeys(visibleIds())) reload(queryKey, false);
}

/** Each vote in a popular opinion sends a push, so a visible record is reloaded at most once in this time. */
const PAUSE_MS = 5000;

/** The records that were reloaded within `PAUSE_MS`, and whether each was named again since. */
const paused = new Map<string, boolean>();

function reloadOnceInPause(queryKey: QueryKey) {
  const record = hashKey(queryKey);
  if (paused.has(record)) return void paused.set(record, true);
  paused.set(record, false);
  setTimeout(() => {
    const isNamedAgain = paused.get(record);
    paused.delete(record);
    if (isNamedAgain) markOutdated([queryKey]);
  }, PAUSE_MS);
  reload(queryKey, true); // a running load may have begun before the change
}

function markOutdated(queryKeys: QueryKey[]) {
  const visible = new Set(recordKeys(visibleIds()).map(hashKey));
  for (const [record, queryKey] of new Map(queryKeys.map((key) => [hashKey(key), key]))) {
    void queryClient.invalidateQueries({ queryKey, refetchType: 'none' });
    if (visible.has(record)) reloadOnceInPause(queryKey);
  }
}

/** Reloads the records that a push or notifications name. */
export const reloadNamed = (named: RecordIds[]) => markOutdated(named.flatMap(recordKeys));
