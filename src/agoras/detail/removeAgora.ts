import { hasBadStatus, isPermanent } from '@/core/api/ApiFailure';
import { isGone } from '@/core/api/polling';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { retry } from '@/core/api/retry';
import { opinionKeys } from '@/core/cache/keys';
import { markFeedsStale } from '@/core/cache/markFeedsStale';
import { queryClient } from '@/core/cache/queryClient';
import { removeDeletedOpinion } from '@/core/cache/removeOpinion';
import type { OpinionPages } from '@/opinion/feeds/snapshots';
import { deleteAgora, fetchAgora } from '../api';
import { invalidateAgora } from '../queries';

/** Deletes an agora and its opinions. */
export async function removeAgora(ago_id: number, signal?: AbortSignal): Promise<void> {
  const remove = () =>
    sendIdempotent(
      () => deleteAgora(ago_id),
      () => isGone(fetchAgora(ago_id)),
      { checkOnRefusal: true },
    );
  const isServerError = (failure: unknown) => hasBadStatus(failure) && !isPermanent(failure);
  await retry(remove, { signal, retryIf: isServerError }); // without an answer, `sendIdempotent` has already waited
  const opinions = queryClient.getQueryData<OpinionPages>(opinionKeys.agora(ago_id))?.pages.flatMap(({ data }) => data);
  opinions?.forEach(({ sond_id }) => removeDeletedOpinion(sond_id));
  markFeedsStale();
  invalidateAgora(ago_id);
}
