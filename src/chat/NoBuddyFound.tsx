import { skipToken, useQuery } from '@tanstack/react-query';
import type { ComponentProps } from 'react';
import { logBug } from '@/async/logBug';
import { audienceKeys } from '@/core/cache/keys';
import { useSession } from '@/core/session/session';
import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { fetchBuddies } from './fetchBuddies';

/** Shown instead of an empty list of `useBuddies`. It only says that there is nobody if the buddies have been loaded. */
export function NoBuddyFound(empty: Pick<ComponentProps<typeof EmptyState>, 'icon' | 'text'>) {
  const user_id = useSession(({ user }) => user.user_id);
  // Only observes the query: `useBuddies` loads it.
  const { isFetching, isError } = useQuery({ queryKey: audienceKeys.allBuddies(user_id), queryFn: skipToken });
  if (isFetching) return <Loading />;
  if (isError) return <FailedState onRetry={() => void fetchBuddies(0).catch(logBug)} />;
  return <EmptyState {...empty} />;
}
