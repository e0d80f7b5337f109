import { queryOptions, useQuery } from '@tanstack/react-query';
import { audienceQuery, loadListPage } from '@/audience/queries';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { useIsBlocked } from '@/core/people/blocked';
import { useSession } from '@/core/session/session';
import { useIsContentShown } from '@/core/ui/useIsContentShown';

/**
 * The polling interval: one minute for up to 500 people, and up to ten minutes for 5000 or more. A new buddy request
 * reloads all lists, which is expensive if they are long.
 */
function pollingInterval(user_id: number) {
  const lists = queryClient.getQueryData(audienceQuery(user_id).queryKey);
  const people = Object.values(lists ?? {}).flat().length;
  return 60_000 * Math.min(10, Math.max(1, people / 500));
}

/** Polls the first page of the received buddy requests. If that page has changed, all lists are reloaded. */
const newestRequestsQuery = (user_id: number) =>
  queryOptions({
    queryKey: [...audienceKeys.list('invite-received', user_id), 'newest'], // is invalidated together with that list
    async queryFn({ signal, queryKey }) {
      const pollStart = Date.now();
      const { receivedIds: requestIds = '' } = await loadListPage('invite-received', user_id, 1, signal);
      const previousIds = queryClient.getQueryData<string>(queryKey);
      const hasChanged = previousIds !== undefined && requestIds !== previousIds;

      const allLists = audienceQuery(user_id);
      const lists = queryClient.getQueryState(allLists.queryKey);
      const areLoaded = lists?.data !== undefined && !lists.isInvalidated;
      // When the user answers a request, the app reloads all lists together with this page.
      const areNewerThanPoll = areLoaded && lists.dataUpdatedAt >= pollStart;
      if (!areLoaded || (hasChanged && !areNewerThanPoll)) await queryClient.fetchQuery(allLists);
      return requestIds;
    },
    retry: false, // the next poll is a retry
  });

/**
 * The number of buddy requests that the signed-in user has not answered yet, without those of blocked people. All
 * headers on screen share one poll.
 */
export function useReceivedRequests(): number {
  const user_id = useSession((state) => state.user.user_id);
  const isBlocked = useIsBlocked();
  const isContentShown = useIsContentShown();
  const enabled = isContentShown && user_id !== 0; // 0 until the signed-in user is loaded
  const interval = () => pollingInterval(user_id);
  useQuery({
    ...newestRequestsQuery(user_id),
    enabled,
    staleTime: interval,
    refetchInterval: interval,
    refetchOnWindowFocus: true, // polling pauses while the app is in the background
    notifyOnChangeProps: [], // the other query has the result
  });
  const { data: count = 0 } = useQuery({
    ...audienceQuery(user_id),
    enabled,
    staleTime: Infinity,
    retry: false,
    select: ({ invite_received }) => invite_received.filter((sender) => !isBlocked(sender.user_id)).length,
  });
  return count;
}

/**
 * Whether there is no open buddy request of this person any more. False until the requests were checked after `since`,
 * a time of the phone's clock: the lists may be older than the request.
 */
export function useIsRequestGone(sender: number, since: number): boolean {
  const user_id = useSession((state) => state.user.user_id);
  const { dataUpdatedAt: checkedAt } = useQuery({ ...newestRequestsQuery(user_id), enabled: false });
  const { data: isOpen = true } = useQuery({
    ...audienceQuery(user_id),
    enabled: false, // the header loads both
    select: ({ invite_received }) => invite_received.some((row) => row.user_id === sender),
  });
  return !isOpen && checkedAt > since;
}
