import { isNotThere } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import { opinionKeys } from '@/core/cache/keys';
import { outdateFeeds } from '@/core/cache/outdateFeeds';
import { queryClient } from '@/core/cache/queryClient';
import { removeDeletedOpinion } from '@/core/cache/removeOpinion';
import type { OpinionPages } from '@/opinion/feeds/snapshots';
import { deleteAgora, fetchAgora } from '../api';
import { outdateAgora } from '../queries';

const isGone = (ago_id: number) => fetchAgora(ago_id).then(() => false, isNotThere);

/** Deletes an agora, its opinions with it. Rejects when it has failed. */
export async function removeAgora(ago_id: number): Promise<void> {
  await retry(() => deleteAgora(ago_id)).catch(async (failure: unknown) => {
    // An earlier try may have done it, of which only the answer was lost.
    if (!(await isGone(ago_id))) throw failure;
  });
  const opinions = queryClient.getQueryData<OpinionPages>(opinionKeys.agora(ago_id))?.pages.flatMap(({ data }) => data);
  opinions?.forEach(({ sond_id }) => removeDeletedOpinion(sond_id));
  outdateFeeds();
  outdateAgora(ago_id);
}
