import { mutationOptions, queryOptions, useMutationState, useQuery } from '@tanstack/react-query';
import { agoraKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { agoraYouMayKnow, muteAgora, type SuggestedAgora } from '../api';
import { isMember } from '../membershipState';

/** The list is large, and the tab is mounted again at every visit. A change by the user reloads the list at once. */
const STALE_AFTER_MS = 5 * 60_000;

const agorasToKnowQuery = queryOptions({
  queryKey: agoraKeys.toKnow,
  queryFn: ({ signal }) => agoraYouMayKnow(signal),
  staleTime: STALE_AFTER_MS,
});

/** The mutation that removes an agora from the suggestions. It is hidden at once, and returns if the request fails. */
export const mutedAgora = mutationOptions({
  mutationKey: ['mute-agora'],
  async mutationFn(ago_id: number) {
    await muteAgora(ago_id);
    // A load that began before the request would bring the agora back.
    await queryClient.cancelQueries({ queryKey: agoraKeys.toKnow });
    queryClient.setQueryData(
      agorasToKnowQuery.queryKey,
      (data) => data && { ...data, muted_agoras: [...data.muted_agoras, { muted_agora_id: ago_id }] },
    );
  },
  onError: (failure) => showDefaultFailure(failure),
  onSettled: () => void queryClient.invalidateQueries({ queryKey: agoraKeys.toKnow }),
});

export type Suggestions = {
  /** True if the server has sent any. The section stays although the user has joined or removed all of them. */
  isShown: boolean;
  agoras: SuggestedAgora[];
};

export function useAgorasToKnow(): Suggestions {
  const { data } = useQuery(agorasToKnowQuery);
  const removing = useMutationState({
    filters: { mutationKey: mutedAgora.mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as number,
  });
  const muted = new Set([...removing, ...(data?.muted_agoras ?? []).map(({ muted_agora_id }) => muted_agora_id)]);
  const agoras = data?.agoras ?? [];
  return {
    isShown: agoras.length > 0,
    agoras: agoras.filter(({ ago_id, membership_status }) => !muted.has(ago_id) && !isMember(membership_status)),
  };
}
