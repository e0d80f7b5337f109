import { Platform } from 'react-native';
import { disk } from '../../tests/mmkv';
import { keyValueStore } from './keyValueStore';

jest.mock('react-native-mmkv', () => require('../../tests/mmkv'));

const texts = () => Object.fromEntries(keyValueStore.keys().map((key) => [key, keyValueStore.text(key)]));
const long = (letter: string, length: number) => letter.repeat(length);

beforeEach(() => {
  disk.isFull = false;
  keyValueStore.clear();
  keyValueStore.setDroppableKeys((key) => key.startsWith('feed'));
});

test('a value that a full phone can’t store is kept in memory until it is written, deleted or cleared', () => {
  const changedKeys: string[] = [];
  keyValueStore.onChange((key) => changedKeys.push(key));
  keyValueStore.set('draft', 'old');
  keyValueStore.set('deleted', 'old');

  disk.isFull = true;
  const large = long('n', 5000);
  keyValueStore.set('draft', large);
  keyValueStore.set('count', 3);
  keyValueStore.delete('deleted');
  expect(texts()).toEqual({ draft: large, count: undefined });
  expect(keyValueStore.number('count')).toBe(3);
  expect(keyValueStore.text('deleted')).toBeUndefined();
  expect(keyValueStore.isWritten('draft')).toBe(false);
  expect(keyValueStore.isWritten('other')).toBe(true);
  expect(changedKeys).toEqual(['draft', 'deleted', 'draft', 'count', 'deleted']);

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

test('a full phone frees space for the user’s texts: first from outdated values, then from copies of server data', () => {
  for (let n = 0; n < 8; n++) keyValueStore.set(`feed${n}`, long('f', 10_000));
  keyValueStore.set('draft', 'old');
  disk.isFull = true;
  const writtenFeeds = () =>
    keyValueStore.keys().filter((key) => key.startsWith('feed') && keyValueStore.isWritten(key)).length;

  for (let n = 0; n < 100; n++) {
    keyValueStore.set('draft', long('d', 2000));
    expect(keyValueStore.isWritten('draft')).toBe(true);
  }
  expect(writtenFeeds()).toBe(8);

  keyValueStore.set('draft', long('d', 60_000));
  expect({ isDraftWritten: keyValueStore.isWritten('draft'), writtenFeeds: writtenFeeds() }).toEqual({
    isDraftWritten: true,
    writtenFeeds: 0,
  });
  expect(keyValueStore.text('feed3')).toHaveLength(10_000);

  keyValueStore.set('feed3', long('g', 100_000)); // a copy of server data frees no space for itself
  expect(keyValueStore.text('feed3')).toHaveLength(100_000);
  expect(keyValueStore.isWritten('draft')).toBe(true);
});

test.each([
  ['after an installation is marked', false, true],
  ['with an unreadable store is not marked', true, undefined],
])('the first start %s', (_, isLocked, isFirst) => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.isolateModules(() => {
    jest.requireMock('react-native-mmkv').disk.isLocked = isLocked;
    const { FIRST_START, keyValueStore: store } = require('./keyValueStore');
    expect(store.flag(FIRST_START)).toBe(isFirst);
  });
});
