import { matchesName } from '@/core/people/person';
import type { AnyUserRow } from '@/core/records/profile';
import { uniquePeople } from '@/core/records/uniqueBy';

export type Sort = 'name' | 'match';

export const findPeople = (people: AnyUserRow[], search: string) =>
  search ? people.filter(matchesName(search)) : people;

const ORDERS: Record<Sort, (one: AnyUserRow, other: AnyUserRow) => number> = {
  name: (one, other) => (one.user_surname ?? '').localeCompare(other.user_surname ?? ''),
  match: (one, other) => (Number(other.user_match_value) || 0) - (Number(one.user_match_value) || 0),
};

export const sortPeople = (people: AnyUserRow[], sort: Sort) => [...people].sort(ORDERS[sort]);

/** Whoever is shown keeps that place, also after leaving the list; newcomers stand at the end. */
export function withNewcomers(shown: AnyUserRow[], people: AnyUserRow[], sort: Sort): AnyUserRow[] {
  return uniquePeople([...shown, ...sortPeople(people, sort)]);
}
