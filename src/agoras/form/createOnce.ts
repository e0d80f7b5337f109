import { agoraKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { AgoraRecord } from '@/core/records/agoras';
import { type AgoraFields, createAgora, editAgora, getAgoraList } from '../api';

type Made = Pick<AgoraRecord, 'ago_id' | 'ago_title'>;

/**
 * For one opening of the form. A failure may have come after the agora was made: whoever tries again is given that one
 * instead of a second, with the fields as they are by then.
 */
export function createOnce() {
  const mine = queryClient.getQueryData<Awaited<ReturnType<typeof getAgoraList>>>(agoraKeys.mine);
  const before = new Set(mine?.agoras.map(({ ago_id }) => ago_id));
  const tried = new Set<string>();

  return async (fields: AgoraFields): Promise<Made> => {
    const { ago_title } = fields;
    try {
      const known = tried.size > 0 ? (await getAgoraList()).agoras : [];
      const made = known.find((agora) => !before.has(agora.ago_id) && tried.has(agora.ago_title.trim()));
      if (!made) return await createAgora(fields);
      await editAgora(made.ago_id, fields);
      return { ago_id: made.ago_id, ago_title };
    } catch (failure) {
      tried.add(ago_title.trim());
      throw failure;
    } finally {
      void queryClient.invalidateQueries({ queryKey: agoraKeys.mine });
    }
  };
}
