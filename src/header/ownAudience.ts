import { queryOptions, useQuery } from '@tanstack/react-query';
import { audienceQuery, loadListPage } from '@/audience/queries';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { AudienceLists } from '@/core/records/audience';
import { useSession } from '@/core/session/session';
import { useIsPastFirstFrame } from '@/core/ui/useIsPastFirstFrame';

/** A new request has all lists loaded, which may be paid by their size: a minute up to 500 people, ten from 5000 on. */
function pauseFor(user_id: number) {
  const lists = queryClient.getQueryData(audienceQuery(user_id).queryKey);
  const people = Object.values(lists ?? {}).flat().length;
  return 60_000 * Math.min(10, Math.max(1, people / 500));
}

/** Who is on the first page of the received requests. When that changes, all lists are loaded anew. */
const newestRequestsQuery = (user_id: number) =>
  queryOptions({
    queryKey: [...audienceKeys.list('invite-received', user_id), 'newest'], // due wherever that list is
    async queryFn({ signal, queryKey }) {
      const askedAt = Date.now();
      const { sent = '' } = await loadListPage('invite-received', user_id, 1, signal);
      const whole = audienceQuery(user_id);
      const lists = queryClient.getQueryState(whole.queryKey);
      const before = queryClient.getQueryData<string>(queryKey) ?? sent;
      // The user's own answer to a request changes that page too, but has had all lists loaded by itself.
      const isNews = sent !== before && Number(lists?.dataUpdatedAt) < askedAt;
      if (!lists?.data || lists.isInvalidated || isNews) await queryClient.fetchQuery(whole);
      return sent;
    },
    retry: false, // the next turn comes anyway
  });

/** Of everybody around the signed-in user. However many headers stand, one poll runs for all of them. */
function useOwnAudience<Part>(select: (lists: AudienceLists) => Part, isAsked = true): Part | undefined {
  const user_id = useSession((state) => state.user.user_id);
  const enabled = isAsked && user_id !== 0; // else it is not known yet whose it would be
  const pause = () => pauseFor(user_id);
  useQuery({
    ...newestRequestsQuery(user_id),
    enabled,
    staleTime: pause,
    refetchInterval: pause,
    refetchOnWindowFocus: true, // nothing is asked in the background
    notifyOnChangeProps: [],
  });
  return useQuery({ ...audienceQuery(user_id), enabled, staleTime: Infinity, retry: false, select }).data;
}

const countReceived = ({ invite_received }: AudienceLists) => invite_received.length;
const blockedIds = ({ blocked }: AudienceLists) => blocked.map(({ user_id }) => user_id);
const nobody: number[] = [];

/** How many buddy requests wait for an answer. */
export const useReceivedRequests = () => useOwnAudience(countReceived, useIsPastFirstFrame()) ?? 0;

/** Ids of the people whom the signed-in user has blocked. */
export const useBlocked = () => useOwnAudience(blockedIds) ?? nobody;
