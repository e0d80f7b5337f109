import { queryOptions, useQuery } from '@tanstack/react-query';
import { loadAudience } from '@/audience/relations';
import { queryClient } from '@/core/cache/queryClient';
import type { AudienceLists } from '@/core/records/audience';
import { session, useSession } from '@/core/session/session';
import { appStore } from '@/core/store/appStore';

const EVERY_MS = 60_000;
const KEY = 'own-audience';

/** Everybody around the signed-in user. However many headers stand, one poll runs for all of them. */
const ownAudience = (user_id: number) =>
  queryOptions({
    queryKey: [KEY, user_id],
    queryFn: ({ signal }) => loadAudience(user_id, { signal }),
    enabled: user_id !== 0, // else it is not known yet whose it would be
    staleTime: EVERY_MS,
    refetchInterval: EVERY_MS,
    retry: false, // the next turn comes anyway
  });

const known = () => queryClient.getQueryData(ownAudience(session.state().user.user_id).queryKey);

function useOwnAudience<Part>(select: (lists: AudienceLists) => Part): Part | undefined {
  const user_id = useSession((state) => state.user.user_id);
  return useQuery({ ...ownAudience(user_id), select }).data;
}

const countReceived = ({ invite_received }: AudienceLists) => invite_received.length;
const blockedIds = ({ blocked }: AudienceLists) => blocked.map(({ user_id }) => user_id);
const nobody: number[] = [];

/** How many buddy requests wait for an answer. */
export const useReceivedRequests = () => useOwnAudience(countReceived) ?? 0;

/** Ids of the people whom the signed-in user has blocked. */
export const useBlocked = () => useOwnAudience(blockedIds) ?? nobody;

/** Asks again at once; what an earlier request brings is dropped. Answers nothing when that fails. */
export const refreshOwnAudience = (): Promise<AudienceLists | undefined> =>
  queryClient.invalidateQueries({ queryKey: [KEY] }, { throwOnError: true }).then(known, () => undefined);

// The audience screens take whoever was answered or unblocked off the shared lists: where these are one's own, the
// headers follow without waiting for their turn.
appStore.subscribe((now, before) => {
  const isChanged =
    now.invite_received_audience !== before.invite_received_audience ||
    now.blocked_audience !== before.blocked_audience;
  const isNews =
    now.invite_received_audience.length !== known()?.invite_received.length ||
    now.blocked_audience.length !== known()?.blocked.length;
  const isOwn = now.user_id_to_show_audience === session.state().user.user_id;
  if (isChanged && isNews && isOwn) void refreshOwnAudience();
});
