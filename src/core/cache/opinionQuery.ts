import { type QueryKey, queryOptions } from '@tanstack/react-query';
import { isGoneOrForbidden } from '../api/ApiFailure';
import { call } from '../api/call';
import { requireValid } from '../api/checks';
import { gone } from '../api/goneCheck';
import { segment } from '../api/segment';
import type { OpinionRecord } from '../records/opinions';
import { opinionKeys } from './keys';
import { patchOpinion } from './patchers';
import { queryClient } from './queryClient';
import { removeDeletedOpinion } from './removeOpinion';

/** One opinion as the back end has it now. One that has gone goes from every list: its card would swallow every tap. */
export async function fetchOpinionDetail(sond_id: number, signal?: AbortSignal): Promise<OpinionRecord> {
  try {
    const { data } = await call<{ data?: OpinionRecord }>(`api/opinions/${segment(sond_id)}`, { signal });
    return requireValid(data, (opinion) => opinion.sond_id === sond_id);
  } catch (failure) {
    if (!isGoneOrForbidden(failure)) throw failure;
    removeDeletedOpinion(sond_id);
    throw gone();
  }
}

/** One opinion. Each load of it goes into every list; what merely lies in the cache goes nowhere, they may be newer. */
export const opinionQuery = (sond_id: number, queryKey: QueryKey = opinionKeys.detail(sond_id)) =>
  queryOptions({
    queryKey,
    queryFn: () => fetchOpinionDetail(sond_id),
    meta: { isOneOpinion: true },
  });

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || !event.query.meta?.isOneOpinion) return;
  if (event.action.type !== 'success' || event.action.manual) return;
  // After the cache's other listeners, which lay over it whatever has changed while it was on its way.
  void Promise.resolve().then(() => {
    const opinion = queryClient.getQueryData<OpinionRecord>(event.query.queryKey);
    if (opinion) patchOpinion(opinion);
  });
});
