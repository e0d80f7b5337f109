import { lines } from '@/async/inTurn';
import { once } from '@/core/api/once';
import { agoraKeys } from '@/core/cache/keys';
import { getAgoraList } from '@/core/cache/myAgoras';
import { queryClient } from '@/core/cache/queryClient';
import type { AgoraRecord } from '@/core/records/agoras';
import { type AgoraFields, createAgora } from '../api';

const inTurn = lines();

/** Makes one agora, also where the answer is lost: it is then found among the viewer's by its title. */
export function createOnce(fields: AgoraFields): Promise<Pick<AgoraRecord, 'ago_id' | 'ago_title'>> {
  const title = fields.ago_title.trim();
  const sameNamed = async () => (await getAgoraList()).agoras.filter(({ ago_title }) => ago_title?.trim() === title);
  return inTurn(title, async () => {
    const before = (await sameNamed()).map(({ ago_id }) => ago_id);
    return once(
      () => createAgora(fields),
      async () => (await sameNamed()).find(({ ago_id }) => !before.includes(ago_id)),
    );
  }).finally(() => void queryClient.invalidateQueries({ queryKey: agoraKeys.mine }));
}
