import { queryClient } from './queryClient';
import { findRecord } from './rewriteRecords';

const isList = (data: unknown) => Array.isArray(data) || (typeof data === 'object' && data !== null && 'pages' in data);

/**
 * Ids grow: what is made now gets a higher one than all that the lists have brought, and `page`. One opinion that was
 * opened tells nothing, it may be old.
 */
export function newestHeard(id: 'sond_id' | 'com_id' | 'story_id', page?: unknown): number | undefined {
  let newest = 0;
  const entries = queryClient.getQueryCache().getAll();
  for (const data of [page, ...entries.map(({ state }) => state.data).filter(isList)])
    findRecord(data, (record) => {
      newest = Math.max(newest, Number(record[id]) || 0);
      return false;
    });
  return newest || undefined;
}
