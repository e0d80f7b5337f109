import { hashKey } from '@tanstack/react-query';
import { opinionKeys } from '@/core/cache/keys';
import { updateOpinion } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import type { OpinionRecord } from '@/core/records/opinions';
import type { Remove } from '@/platform/remove';

/**
 * Puts each load of an opinion's detail into every list, as it arrives. What merely lies in the cache goes nowhere: the
 * lists may be newer.
 */
export function spreadLoads(sond_id: number): Remove {
  const queryKey = opinionKeys.detail(sond_id);
  const hash = hashKey(queryKey);
  return queryClient.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.query.queryHash !== hash) return;
    if (event.action.type !== 'success' || event.action.manual) return;
    // After the cache's own listeners, which lay over it whatever has changed while it was on its way.
    void Promise.resolve().then(() => {
      const opinion = queryClient.getQueryData<OpinionRecord>(queryKey);
      if (opinion) updateOpinion(opinion);
    });
  });
}
