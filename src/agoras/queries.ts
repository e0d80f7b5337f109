import { queryOptions, useQuery } from '@tanstack/react-query';
import { myAgoras } from '@/core/cache/myAgoras';
import { agoraKeys, opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { storage } from '@/core/storage/storage';
import { resetLastOpinions } from '@/opinion/feeds/lastOpinions';
import { fetchAgora } from './api';
import { isMember } from './membershipState';

/** Whoever is no member keeps nothing of what was published there, and is told of nothing new. */
function forgetOpinions(ago_id: number) {
  queryClient.removeQueries({ queryKey: opinionKeys.agora(ago_id) });
  if (storage.lastOpinionsSondCreatedAtAgora.get()?.ago_id !== ago_id) return;
  storage.lastOpinionsSondCreatedAtAgora.set(null);
  resetLastOpinions('Agora');
}

export const agoraQuery = (ago_id: number) =>
  queryOptions({
    queryKey: agoraKeys.detail(ago_id),
    async queryFn({ signal }) {
      const view = await fetchAgora(ago_id, signal);
      if (!isMember(view.membership_status)) forgetOpinions(ago_id);
      return view;
    },
  });

/** The one home of an agora's counts, and of the viewer's role and membership. */
export const useAgora = (ago_id: number) => useQuery(agoraQuery(ago_id));

/** Reloads whatever shows who belongs to this agora: after a membership, a role or a request has changed. */
export function invalidateAgora(ago_id: number): void {
  for (const queryKey of [agoraKeys.detail(ago_id), agoraKeys.people(ago_id), agoraKeys.toKnow]) {
    void queryClient.invalidateQueries({ queryKey });
  }
  // Also when no screen shows them: the composer offers the viewer's agoras.
  void queryClient.cancelQueries({ queryKey: agoraKeys.mine }).then(() => queryClient.prefetchQuery(myAgoras));
}
