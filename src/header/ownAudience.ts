import { useQuery } from '@tanstack/react-query';
import { audienceQuery } from '@/audience/queries';
import type { AudienceLists } from '@/core/records/audience';
import { useSession } from '@/core/session/session';
import { useIsPastFirstFrame } from '@/core/ui/useIsPastFirstFrame';

const EVERY_MS = 60_000;

/** Of everybody around the signed-in user. However many headers stand, one poll runs for all of them. */
function useOwnAudience<Part>(select: (lists: AudienceLists) => Part, enabled = true): Part | undefined {
  const user_id = useSession((state) => state.user.user_id);
  return useQuery({
    ...audienceQuery(user_id),
    enabled: enabled && user_id !== 0, // else it is not known yet whose it would be
    staleTime: EVERY_MS,
    refetchInterval: EVERY_MS,
    retry: false, // the next turn comes anyway
    select,
  }).data;
}

const countReceived = ({ invite_received }: AudienceLists) => invite_received.length;
const blockedIds = ({ blocked }: AudienceLists) => blocked.map(({ user_id }) => user_id);
const nobody: number[] = [];

/** How many buddy requests wait for an answer. */
export const useReceivedRequests = () => useOwnAudience(countReceived, useIsPastFirstFrame()) ?? 0;

/** Ids of the people whom the signed-in user has blocked. */
export const useBlocked = () => useOwnAudience(blockedIds) ?? nobody;
