import { queryClient } from './queryClient';
import { type Fields, findRecord } from './rewriteRecords';

// Ids grow: what is made now gets a higher one than all that is there.

/** The highest id of some rows; 0 = none. */
export const newestOf = <Id extends string>(rows: Record<Id, number>[], id: Id) =>
  Math.max(0, ...rows.map((row) => row[id]));

type Id = 'sond_id' | 'com_id' | 'story_id';

/** The same, with the records that these carry. */
export function newestIn(data: unknown, id: Id, isMeant: (record: Fields) => boolean = () => true): number {
  let newest = 0;
  findRecord(data, (record) => {
    if (isMeant(record)) newest = Math.max(newest, Number(record[id]) || 0);
    return false;
  });
  return newest;
}

const isList = (data: unknown) => Array.isArray(data) || (typeof data === 'object' && data !== null && 'pages' in data);

/** Of all that the cached lists have brought. One opinion that was opened tells nothing, it may be old. */
export function newestCachedId(id: Id, isMeant?: (record: Fields) => boolean): number | undefined {
  const lists = queryClient
    .getQueryCache()
    .getAll()
    .map(({ state }) => state.data)
    .filter(isList);
  return Math.max(0, ...lists.map((data) => newestIn(data, id, isMeant))) || undefined;
}
