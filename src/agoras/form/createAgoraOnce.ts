import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import { getAgoraList, myAgoras } from '@/core/cache/myAgoras';
import { newestOf } from '@/core/cache/newestCachedId';
import { queryClient } from '@/core/cache/queryClient';
import type { AgoraRecord } from '@/core/records/agoras';
import { comparable } from '@/core/text/comparable';
import { type AgoraFields, createAgora } from '../api';

/** Makes one agora, also where the answer is lost: it is then found among the viewer's by its title. */
export function createAgoraOnce(fields: AgoraFields): Promise<Pick<AgoraRecord, 'ago_id' | 'ago_title'>> {
  const title = comparable(fields.ago_title);
  return sendWithoutDuplicate({
    name: `agora ${title}`,
    loadBaseline: async () => newestOf((await getAgoraList()).agoras, 'ago_id'),
    cachedBaseline: () => newestOf(queryClient.getQueryData(myAgoras.queryKey)?.agoras ?? [], 'ago_id') || undefined,
    send: () => createAgora(fields),
    find: async (mark) =>
      (await getAgoraList()).agoras.find(({ ago_id, ago_title }) => ago_id > mark && comparable(ago_title) === title),
  }).finally(() => void queryClient.invalidateQueries({ queryKey: myAgoras.queryKey }));
}
