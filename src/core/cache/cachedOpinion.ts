import type { OpinionRecord } from '../records/opinions';
import { queryClient } from './queryClient';
import { type Fields, findRecord } from './rewriteRecords';

/** The copy of an opinion that was loaded last, in whatever list. One without its attachments is not whole. */
export function cachedOpinion(sond_id: number): OpinionRecord | undefined {
  const isMeant = (record: Fields) => record.sond_id === sond_id && Array.isArray(record.attachments);
  const entries = queryClient
    .getQueryCache()
    .getAll()
    .map(({ state }) => state)
    .sort((one, other) => other.dataUpdatedAt - one.dataUpdatedAt);
  return findRecord(
    entries.map(({ data }) => data),
    isMeant,
  ) as OpinionRecord | undefined;
}
