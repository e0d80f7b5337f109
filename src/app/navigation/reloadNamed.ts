import type { NavigationState, PartialState } from '@react-navigation/native';
import type { Query } from '@tanstack/react-query';
import { queryClient } from '@/core/cache/queryClient';
import { type RecordIds, recordKeys } from '@/core/cache/recordKeys';
import { navigationRef } from './deepLinks';

/** A longer list keeps its rows: to reload all its pages would cost too much data. */
const MAX_PAGES = 3;

const isOutdated = ({ state: { data, isInvalidated } }: Query) =>
  isInvalidated && ((data as { pages?: unknown[] } | undefined)?.pages?.length ?? 0) <= MAX_PAGES;

type State = NavigationState | PartialState<NavigationState>;

function idsIn(state: State | undefined): RecordIds {
  const route = state?.routes[state.index ?? 0];
  return route ? { ...route.params, ...idsIn(route.state) } : {};
}

/** The ids in the parameters of the visible screen. A screen with tabs has them itself, not its visible tab. */
export const visibleIds = () => idsIn(navigationRef.isReady() ? navigationRef.getRootState() : undefined);

/** Reloads what the visible screen shows, if it is outdated. */
export function reloadVisible({ cancelRefetch }: { cancelRefetch: boolean }) {
  for (const queryKey of recordKeys(visibleIds()))
    void queryClient.refetchQueries({ queryKey, type: 'active', predicate: isOutdated }, { cancelRefetch });
}

/** Reloads what a push or a notification names: at once if it is visible, otherwise when the user next sees it. */
export function reloadNamed(named: RecordIds[]) {
  for (const queryKey of named.flatMap(recordKeys))
    void queryClient.invalidateQueries({ queryKey, refetchType: 'none' });
  reloadVisible({ cancelRefetch: true }); // a running load may have begun before the change
}
