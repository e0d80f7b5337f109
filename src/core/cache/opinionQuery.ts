import { type QueryKey, queryOptions } from '@tanstack/react-query';
import { isGoneOrForbidden } from '../api/ApiFailure';
import { call } from '../api/call';
import { requireValid } from '../api/checks';
import { goneFailure } from '../api/goneCheck';
import { segment } from '../api/segment';
import type { OpinionRecord } from '../records/opinions';
import { opinionKeys } from './keys';
import { patchOpinion } from './patchers';
import { isLoadSuccess, queryClient } from './queryClient';
import { removeDeletedOpinion } from './removeOpinion';

/** Loads one opinion. If it was deleted, it is removed from every list, since its card can't do anything any more. */
export async function fetchOpinionDetail(sond_id: number, signal?: AbortSignal): Promise<OpinionRecord> {
  try {
    const { data } = await call<{ data?: OpinionRecord }>(`api/opinions/${segment(sond_id)}`, { signal });
    return requireValid(data, (opinion) => opinion.sond_id === sond_id);
  } catch (failure) {
    if (!isGoneOrForbidden(failure)) throw failure;
    removeDeletedOpinion(sond_id);
    throw goneFailure(); // also after a 403: the screens only check `isNotFound`
  }
}

/** Loads one opinion and copies the result into every list. A cached result is not copied: the lists may be newer. */
export const opinionQuery = (sond_id: number, queryKey: QueryKey = opinionKeys.detail(sond_id)) =>
  queryOptions({
    queryKey,
    queryFn: () => fetchOpinionDetail(sond_id),
    meta: { updatesLists: true },
  });

queryClient.getQueryCache().subscribe((event) => {
  if (!isLoadSuccess(event) || !event.query.meta?.updatesLists) return;
  // Runs after the listener in `rewriteRecords.ts`, which applies the changes made while this opinion was loading.
  void Promise.resolve().then(() => {
    const opinion = queryClient.getQueryData<OpinionRecord>(event.query.queryKey);
    if (opinion) patchOpinion(opinion);
  });
});
