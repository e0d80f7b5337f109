import type { OpinionRecord } from '../records/opinions';
import { queryClient } from './queryClient';
import { type Fields, findRecord } from './rewriteRecords';

/**
 * The most recently loaded copy of an opinion, from any list. Copies without attachments are incomplete and ignored.
 */
export function cachedOpinion(sond_id: number): OpinionRecord | undefined {
  const matches = (record: Fields) => record.sond_id === sond_id && Array.isArray(record.attachments);
  const newestFirst = queryClient
    .getQueryCache()
    .getAll()
    .map(({ state }) => state)
    .sort((a, b) => b.dataUpdatedAt - a.dataUpdatedAt)
    .map(({ data }) => data);
  return findRecord(newestFirst, matches) as OpinionRecord | undefined;
}
