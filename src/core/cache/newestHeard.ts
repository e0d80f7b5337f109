import { queryClient } from './queryClient';
import { type Fields, findRecord } from './rewriteRecords';

type Id = 'sond_id' | 'com_id' | 'story_id';

export function newestIn(data: unknown, id: Id, isMeant: (record: Fields) => boolean = () => true): number {
  let newest = 0;
  findRecord(data, (record) => {
    if (isMeant(record)) newest = Math.max(newest, Number(record[id]) || 0);
    return false;
  });
  return newest;
}

const isList = (data: unknown) => Array.isArray(data) || (typeof data === 'object' && data !== null && 'pages' in data);

/**
 * Ids grow: what is made now gets a higher one than all that the lists have brought. One opinion that was opened tells
 * nothing, it may be old.
 */
export function newestHeard(id: Id, isMeant?: (record: Fields) => boolean): number | undefined {
  const lists = queryClient
    .getQueryCache()
    .getAll()
    .map(({ state }) => state.data)
    .filter(isList);
  return Math.max(0, ...lists.map((data) => newestIn(data, id, isMeant))) || undefined;
}
