import { Platform } from 'react-native';
import { disk } from '../../tests/mmkv';
import { keyValueStore } from './keyValueStore';

jest.mock('react-native-mmkv', () => require('../../tests/mmkv'));

const texts = () => Object.fromEntries(keyValueStore.keys().map((key) => [key, keyValueStore.text(key)]));
const long = (letter: string, length: number) => letter.repeat(length);

beforeEach(() => {
  disk.isFull = false;
  keyValueStore.clear();
  keyValueStore.onFull((key) => key.startsWith('feed'));
});

test('what a full phone does not take holds until it is written, deleted or cleared', () => {
  const told: string[] = [];
  keyValueStore.onChange((key) => told.push(key));
  keyValueStore.set('draft', 'old');
  keyValueStore.set('gone', 'old');

  disk.isFull = true;
  const large = long('n', 5000);
  keyValueStore.set('draft', large);
  keyValueStore.set('count', 3);
  keyValueStore.delete('gone');
  expect(texts()).toEqual({ draft: large, count: undefined });
  expect([keyValueStore.number('count'), keyValueStore.text('gone')]).toEqual([3, undefined]);
  expect(['draft', 'other'].map(keyValueStore.isWritten)).toEqual([false, true]);
  expect(told).toEqual(['draft', 'gone', 'draft', 'count', 'gone']);

  disk.isFull = false;
  keyValueStore.set('draft', 'newest');
  keyValueStore.delete('count');
  expect(texts()).toEqual({ draft: 'newest' });
  expect(keyValueStore.isWritten('draft')).toBe(true);

  disk.isFull = true;
  keyValueStore.set('draft', large);
  keyValueStore.clear();
  expect(texts()).toEqual({});
});

test('a full phone makes room for what the user wrote: of what is outdated first, then of copies', () => {
  for (let n = 0; n < 8; n++) keyValueStore.set(`feed${n}`, long('f', 10_000));
  keyValueStore.set('draft', 'old');
  disk.isFull = true;
  const kept = () =>
    keyValueStore.keys().filter((key) => key.startsWith('feed') && keyValueStore.isWritten(key)).length;

  for (let n = 0; n < 100; n++) {
    keyValueStore.set('draft', long('d', 2000));
    expect(keyValueStore.isWritten('draft')).toBe(true);
  }
  expect(kept()).toBe(8);

  keyValueStore.set('draft', long('d', 60_000));
  expect([keyValueStore.isWritten('draft'), kept()]).toEqual([true, 0]);
  expect(keyValueStore.text('feed3')).toHaveLength(10_000);

  keyValueStore.set('feed3', long('g', 100_000)); // makes no room
  expect([keyValueStore.text('feed3')?.length, keyValueStore.isWritten('draft')]).toEqual([100_000, true]);
});

test.each([
  ['an installed app', false, true],
  ['one whose store can’t be read', true, undefined],
])('the first start of %s', (_what, isLocked, isFirst) => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.isolateModules(() => {
    jest.requireMock('react-native-mmkv').disk.isLocked = isLocked;
    const { FIRST_START, keyValueStore: store } = require('./keyValueStore');
    expect(store.flag(FIRST_START)).toBe(isFirst);
  });
});
