import { queryOptions, useQuery } from '@tanstack/react-query';
import { ApiFailure, call } from '@/core/api/call';
import { queryClient } from '@/core/cache/queryClient';
import type { AudienceAnswer, AudienceLists } from '@/core/records/audience';
import { session, useSession } from '@/core/session/session';
import { appStore } from '@/core/store/appStore';

const EVERY_MS = 60_000;
const KEY = 'own-audience';

/** Everybody around the signed-in user. However many headers stand, one poll runs for all of them. */
const ownAudience = (user_id: number) =>
  queryOptions({
    queryKey: [KEY, user_id],
    queryFn: async ({ signal }) => {
      const { audience } = await call<AudienceAnswer>(`api/user/audience/${user_id}`, { signal });
      const lists = audience[0];
      if (!Array.isArray(lists?.invite_received)) throw new ApiFailure('unreadable', 'Answer without lists');
      return lists;
    },
    enabled: user_id !== 0, // else it is not known yet whose it would be
    staleTime: EVERY_MS,
    refetchInterval: EVERY_MS,
    retry: false, // the next turn comes anyway
  });

function useOwnAudience<Part>(select: (lists: AudienceLists) => Part): Part | undefined {
  const user_id = useSession((state) => state.user.user_id);
  return useQuery({ ...ownAudience(user_id), select }).data;
}

const countReceived = ({ invite_received }: AudienceLists) => invite_received.length;
const blockedIds = ({ blocked }: AudienceLists) => blocked.map(({ user_id }) => user_id);

/** How many buddy requests wait for an answer. */
export const useReceivedRequests = () => useOwnAudience(countReceived) ?? 0;

/** Ids of the people whom the signed-in user has blocked. */
export const useBlocked = () => useOwnAudience(blockedIds) ?? NOBODY;
const NOBODY: number[] = [];

/** Asks again at once; what an earlier request brings is dropped. */
export async function refreshOwnAudience(): Promise<AudienceLists | undefined> {
  await queryClient.invalidateQueries({ queryKey: [KEY] });
  return queryClient.getQueryData(ownAudience(session.state().user.user_id).queryKey);
}

// The audience screens take whoever was answered or unblocked off their own lists: that shows here too, without delay.
appStore.subscribe((state, before) => {
  const hasChanged =
    state.invite_received_audience !== before.invite_received_audience ||
    state.blocked_audience !== before.blocked_audience;
  if (hasChanged && state.user_id_to_show_audience === session.state().user.user_id) void refreshOwnAudience();
});
