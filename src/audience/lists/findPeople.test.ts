import type { AnyUserRow } from '@/core/records/profile';
import { findPeople, sortPeople, withNewcomers } from './findPeople';

const people = [
  { user_id: 1, user_surname: 'Zoé', user_name: 'Jonas', user_username: 'zoe', user_match_value: 20 },
  { user_id: 2, user_surname: 'Ève', user_name: 'MAJOR', user_username: 'eve', user_match_value: 80 },
  { user_id: 3, user_surname: null, user_name: 'Studio Kora', user_username: 'banjo' },
  { user_id: 4, user_surname: 'ali', user_match_value: 40 },
  { user_id: 5, user_surname: 'Emmanuel Kossi  Yao', user_name: 'Tchoumkeu-N’Da Touré', user_username: 'manu_225' },
] as AnyUserRow[];

const ids = (rows: AnyUserRow[]) => rows.map(({ user_id }) => user_id);

it.each([
  ['jO', [1, 2, 3]],
  ['ALI', [4]],
  ['zoé j', [1]],
  [' Jonas  Zoé ', [1]],
  ['Studio Kora ', [3]],
  ['Kora Zoé', []],
  [' ', [1, 2, 3, 4, 5]],
  ['', [1, 2, 3, 4, 5]],
  ['eve major', [2]],
  ['toure', [5]],
  ['Toure\u0301', [5]], // with a combining accent, as typed on some keyboards
  ['Emmanuel Tchoumkeu', [5]],
  ["n'da kossi yao", [5]],
  ['N’DA manu_', [5]],
  ['@manu_', [5]],
])('the search "%s" finds the right people', (search, found) => expect(ids(findPeople(people, search))).toEqual(found));

it('sorts by match percentage, or by given name in alphabetical order', () => {
  expect(ids(sortPeople(people, 'match'))).toEqual([2, 4, 1, 3, 5]);
  expect(ids(sortPeople(people, 'name'))).toEqual([3, 4, 5, 2, 1]);
});

it('keeps people who left the list in place, and adds new ones at the end', () => {
  expect(ids(withNewcomers([people[2]!, people[0]!], people.slice(0, 2).concat(people[3]!), 'match'))).toEqual([
    3, 1, 2, 4,
  ]);
});
