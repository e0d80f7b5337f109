import { queryClient } from './queryClient';
import { findRecord } from './rewriteRecords';

/** Ids grow: what is made now gets a higher one than all that the phone has heard of. */
export function newestHeard(id: 'sond_id' | 'com_id' | 'story_id', told?: unknown): number | undefined {
  let newest = 0;
  const all = queryClient.getQueryCache().getAll();
  for (const data of [told, ...all.map(({ state }) => state.data)])
    findRecord(data, (record) => {
      newest = Math.max(newest, Number(record[id]) || 0);
      return false;
    });
  return newest || undefined;
}
