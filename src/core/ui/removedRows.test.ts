import { renderHook } from '@testing-library/react-native';
import { advanceTime } from '../../../tests/time';
import { msSinceTouch } from './doubleTapGuard';
import { isRemoved, useQueryWithRemovedRows, useWithRemovedRows } from './removedRows';

jest.mock('./doubleTapGuard');

const idOf = ({ id }: { id: number }) => id;
const rows = (text: string) => [...text].map((letter) => ({ id: letter.charCodeAt(0) }));
/** The letters of the rows. Removed ones are in brackets. */
const asText = (list: { id: number }[]) =>
  list.map((row) => (isRemoved(row) ? `(${String.fromCharCode(row.id)})` : String.fromCharCode(row.id))).join('');

let touchedAt: number;
beforeEach(() => {
  jest.useFakeTimers();
  touchedAt = performance.now();
  jest.mocked(msSinceTouch).mockImplementation(() => performance.now() - touchedAt);
});

const open = (text: string) =>
  renderHook(
    ({ list, search }: { list: { id: number }[]; search?: string }) => useWithRemovedRows(list, idOf, search),
    {
      initialProps: { list: rows(text) },
    },
  );

test.each([
  ['the first', 'abc', ['bc'], '(a)bc'],
  ['the last', 'abc', ['ab'], 'ab(c)'],
  ['the only one', 'a', [''], '(a)'],
  ['neighbours, one after the other', 'abcd', ['acd', 'ad'], 'a(b)(c)d'],
  ['neighbours in the other order', 'abcd', ['abd', 'ad'], 'a(b)(c)d'],
  ['one while new rows arrive around it', 'abc', ['xacy'], 'xa(b)cy'],
  ['one that returns, since the request has failed', 'abc', ['ac', 'abc'], 'abc'],
])('a removed row keeps its place: %s', async (_, before, changes, expected) => {
  const { result, rerender } = await open(before);
  for (const change of changes) await rerender({ list: rows(change) });
  expect(asText(result.current)).toBe(expected);
  await advanceTime(3100);
  expect(asText(result.current)).toBe(changes.at(-1));
});

test('removed rows stay while the user keeps pressing, but not in the results of a search', async () => {
  const { result, rerender } = await open('abc');
  await rerender({ list: rows('bc') });
  await advanceTime(2500);
  touchedAt = performance.now();
  await rerender({ list: rows('c') });
  await advanceTime(2500);
  expect(asText(result.current)).toBe('(a)(b)c');
  await rerender({ list: rows('d'), search: 'd' });
  expect(asText(result.current)).toBe('d');
});

test('a row that is removed long after the last press leaves at once', async () => {
  const { result, rerender } = await open('ab');
  touchedAt -= 5000;
  await rerender({ list: rows('b') });
  await advanceTime();
  expect(asText(result.current)).toBe('b');
});

test('the only row of the last page stays, although a reload then returns fewer pages', async () => {
  type Query = Parameters<typeof useQueryWithRemovedRows<{ id: number }>>[0];
  const load = (...pages: string[]) =>
    ({ data: { pages: pages.map((text) => ({ data: rows(text) })) } }) as unknown as Query;
  const { result, rerender } = await renderHook((query: Query) => useQueryWithRemovedRows(query, idOf), {
    initialProps: load('ab', 'c'),
  });
  await rerender(load('ab', ''));
  await rerender(load('ab'));
  expect(result.current.data!.pages.map(({ data }) => asText(data))).toEqual(['ab(c)']);
});
