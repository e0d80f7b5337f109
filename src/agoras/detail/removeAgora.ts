import { hasBadStatus, isFinal } from '@/core/api/ApiFailure';
import { isGone } from '@/core/api/look';
import { once } from '@/core/api/once';
import { retry } from '@/core/api/retry';
import { opinionKeys } from '@/core/cache/keys';
import { outdateFeeds } from '@/core/cache/outdateFeeds';
import { queryClient } from '@/core/cache/queryClient';
import { removeDeletedOpinion } from '@/core/cache/removeOpinion';
import type { OpinionPages } from '@/opinion/feeds/snapshots';
import { deleteAgora, fetchAgora } from '../api';
import { outdateAgora } from '../queries';

/** Deletes an agora, its opinions with it. Rejects when it has failed. */
export async function removeAgora(ago_id: number, signal?: AbortSignal): Promise<void> {
  const remove = () =>
    once(
      () => deleteAgora(ago_id),
      () => isGone(fetchAgora(ago_id)),
      { mayBeSo: true },
    );
  await retry(remove, { signal, unless: (failure) => isFinal(failure) || !hasBadStatus(failure) });
  const opinions = queryClient.getQueryData<OpinionPages>(opinionKeys.agora(ago_id))?.pages.flatMap(({ data }) => data);
  opinions?.forEach(({ sond_id }) => removeDeletedOpinion(sond_id));
  outdateFeeds();
  outdateAgora(ago_id);
}
