import { matchesName } from '@/core/people/person';
import type { AnyUserRow } from '@/core/records/profile';
import { uniquePeople } from '@/core/records/uniqueBy';

export type SortOrder = 'name' | 'match';

export const findPeople = (people: AnyUserRow[], search: string) =>
  search ? people.filter(matchesName(search)) : people;

const ORDERS: Record<SortOrder, (a: AnyUserRow, b: AnyUserRow) => number> = {
  name: (a, b) => (a.user_surname ?? '').localeCompare(b.user_surname ?? ''),
  match: (a, b) => (Number(b.user_match_value) || 0) - (Number(a.user_match_value) || 0),
};

export const sortPeople = (people: AnyUserRow[], sort: SortOrder) => [...people].sort(ORDERS[sort]);

/** People who are shown keep their position, even if they have left the list. New ones are added at the end. */
export function withNewcomers(shown: AnyUserRow[], people: AnyUserRow[], sort: SortOrder): AnyUserRow[] {
  return uniquePeople([...shown, ...sortPeople(people, sort)]);
}
