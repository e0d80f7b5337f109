import { makeOnce } from '@/core/api/once';
import { getAgoraList, myAgoras } from '@/core/cache/myAgoras';
import { queryClient } from '@/core/cache/queryClient';
import type { AgoraRecord } from '@/core/records/agoras';
import { type AgoraFields, createAgora } from '../api';

const newestOf = (agoras: AgoraRecord[]) => Math.max(0, ...agoras.map(({ ago_id }) => ago_id));

/** Makes one agora, also where the answer is lost: it is then found among the viewer's by its title. */
export function createOnce(fields: AgoraFields): Promise<Pick<AgoraRecord, 'ago_id' | 'ago_title'>> {
  const title = fields.ago_title.trim();
  return makeOnce({
    name: `agora ${title}`,
    before: async () => newestOf((await getAgoraList()).agoras),
    known: () => newestOf(queryClient.getQueryData(myAgoras.queryKey)?.agoras ?? []) || undefined,
    send: () => createAgora(fields),
    find: async (before) =>
      (await getAgoraList()).agoras.find(({ ago_id, ago_title }) => ago_id > before && ago_title?.trim() === title),
  }).finally(() => void queryClient.invalidateQueries({ queryKey: myAgoras.queryKey }));
}
