import { queryClient } from './queryClient';
import { type Fields, findRecord } from './rewriteRecords';

// The server's ids increase, so a record created now gets a higher id than all existing ones.

/** The highest id of these rows, or 0 if there are no rows. */
export const newestIdOf = <Id extends string>(rows: Record<Id, number>[], id: Id) =>
  Math.max(0, ...rows.map((row) => row[id]));

type Id = 'sond_id' | 'com_id' | 'story_id';

/** Like `newestIdOf`, also for nested records, such as the last comment of an opinion. */
export function newestIdIn(data: unknown, id: Id, matches: (record: Fields) => boolean = () => true): number {
  let newest = 0;
  findRecord(data, (record) => {
    if (matches(record)) newest = Math.max(newest, Number(record[id]) || 0);
    return false; // continue with the next record
  });
  return newest;
}

const isList = (data: unknown) => Array.isArray(data) || (typeof data === 'object' && data !== null && 'pages' in data);

/** The highest id in all cached lists. Single records are ignored: an opinion opened from a link may be old. */
export function newestCachedId(id: Id, matches?: (record: Fields) => boolean): number | undefined {
  const lists = queryClient
    .getQueryCache()
    .getAll()
    .map(({ state }) => state.data)
    .filter(isList);
  return Math.max(0, ...lists.map((data) => newestIdIn(data, id, matches))) || undefined;
}
