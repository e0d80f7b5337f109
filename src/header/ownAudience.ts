import { useQuery } from '@tanstack/react-query';
import { audienceQuery } from '@/audience/queries';
import type { AudienceLists } from '@/core/records/audience';
import { useSession } from '@/core/session/session';
import { useIsPastFirstFrame } from '@/core/ui/useIsPastFirstFrame';

/** Each load brings them all, and may be paid by its size: a minute up to 500 people, ten from 5000 on. */
function pauseAfter({ state: { data } }: { state: { data?: AudienceLists } }) {
  const people = Object.values(data ?? {}).flat().length;
  return 60_000 * Math.min(10, Math.max(1, people / 500));
}

/** Of everybody around the signed-in user. However many headers stand, one poll runs for all of them. */
function useOwnAudience<Part>(select: (lists: AudienceLists) => Part, enabled = true): Part | undefined {
  const user_id = useSession((state) => state.user.user_id);
  return useQuery({
    ...audienceQuery(user_id),
    enabled: enabled && user_id !== 0, // else it is not known yet whose it would be
    staleTime: pauseAfter,
    refetchInterval: pauseAfter,
    refetchOnWindowFocus: true, // nothing is asked in the background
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
