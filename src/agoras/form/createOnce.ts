import { agoraKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { AgoraRecord } from '@/core/records/agoras';
import { type AgoraFields, createAgora, loadMyAgoras } from '../api';

type Made = Pick<AgoraRecord, 'ago_id' | 'ago_title'>;

/**
 * For one opening of the form. A failure may have come after the agora was made: whoever tries again is given that one
 * instead of a second.
 */
export function createOnce() {
  const mine = queryClient.getQueryData<Awaited<ReturnType<typeof loadMyAgoras>>>(agoraKeys.mine);
  const before = new Set(mine?.agoras.map(({ ago_id }) => ago_id));
  let hasFailed = false;

  return async (fields: AgoraFields): Promise<Made> => {
    try {
      const known = hasFailed ? (await loadMyAgoras()).agoras : [];
      const made = known.find(({ ago_id, ago_title }) => ago_title === fields.ago_title && !before.has(ago_id));
      return made ?? (await createAgora(fields));
    } catch (failure) {
      hasFailed = true;
      throw failure;
    } finally {
      void queryClient.invalidateQueries({ queryKey: agoraKeys.mine });
    }
  };
}
