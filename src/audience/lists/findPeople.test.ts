import type { AnyUserRow } from '@/core/records/profile';
import { findPeople, sortPeople, withNewcomers } from './findPeople';

const person = (fields: object) => fields as AnyUserRow;
const zoe = person({ user_id: 1, user_surname: 'Zoé', user_name: 'Jonas', user_username: 'zoe', user_match_value: 20 });
const eve = person({ user_id: 2, user_surname: 'Ève', user_name: 'MAJOR', user_username: 'eve', user_match_value: 80 });
const page = person({ user_id: 3, user_surname: null, user_name: 'Studio Kora', user_username: 'banjo' });
const ali = person({ user_id: 4, user_surname: 'ali', user_match_value: 40 });
const manu = person({
  user_id: 5,
  user_surname: 'Emmanuel Kossi  Yao',
  user_name: 'Tchoumkeu-N’Da Touré',
  user_username: 'manu_225',
});
const everybody = [zoe, eve, page, ali, manu];

it.each([
  ['jO', [zoe, eve, page]], // in "Jonas", "MAJOR" and "banjo"
  ['ALI', [ali]],
  ['zoé j', [zoe]],
  [' Jonas  Zoé ', [zoe]],
  ['Studio Kora ', [page]],
  ['Kora Zoé', []],
  [' ', everybody],
  ['', everybody],
  ['eve major', [eve]],
  ['toure', [manu]],
  ['Toure\u0301', [manu]], // with a combining accent, as typed on some keyboards
  ['Emmanuel Tchoumkeu', [manu]],
  ["n'da kossi yao", [manu]],
  ['N’DA manu_', [manu]],
  ['@manu_', [manu]],
])('the search "%s" finds the right people', (search, found) => expect(findPeople(everybody, search)).toEqual(found));

it('sorts by match percentage, or by given name in alphabetical order', () => {
  expect(sortPeople(everybody, 'match')).toEqual([eve, ali, zoe, page, manu]);
  expect(sortPeople(everybody, 'name')).toEqual([page, ali, manu, eve, zoe]);
});

it('keeps people who left the list in place, and adds new ones at the end', () => {
  const shown = [page, zoe];
  const withoutPage = [zoe, eve, ali];
  expect(withNewcomers(shown, withoutPage, 'match')).toEqual([page, zoe, eve, ali]);
});
