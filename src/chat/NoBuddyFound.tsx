import type { ComponentProps } from 'react';
import { logBug } from '@/async/logBug';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { useCached } from '@/core/cache/useCached';
import { session } from '@/core/session/session';
import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { fetchBuddies } from './fetchBuddies';

function loadingState(): 'loading' | 'failed' | 'loaded' {
  const query = queryClient.getQueryState(audienceKeys.allBuddies(session.state().user.user_id));
  if (!query || query.fetchStatus === 'fetching' || query.status === 'pending') return 'loading';
  return query.status === 'error' ? 'failed' : 'loaded';
}

/** Shown instead of an empty list of `useBuddies`. It only says that there is nobody if the buddies have been loaded. */
export function NoBuddyFound(empty: Pick<ComponentProps<typeof EmptyState>, 'icon' | 'text'>) {
  // This component disappears when another name is typed, and the load must go on.
  const state = useCached(loadingState);
  if (state === 'loading') return <Loading />;
  if (state === 'failed') return <FailedState onRetry={() => void fetchBuddies(0).catch(logBug)} />;
  return <EmptyState {...empty} />;
}
