import type { MMKV } from 'react-native-mmkv';
import { keyValueStore } from './keyValueStore';

const mockPhone = { isFull: false };
jest.mock('react-native-mmkv', () => {
  const real = jest.requireActual('react-native-mmkv');
  return {
    ...real,
    createMMKV(options?: object) {
      const store: MMKV = real.createMMKV(options);
      const { set, remove } = store;
      return Object.assign(store, {
        set(key: string, value: string) {
          if (mockPhone.isFull) throw new Error('Failed to set value');
          set(key, value);
        },
        remove: (key: string) => !mockPhone.isFull && remove(key),
      });
    },
  };
});

test('what a full phone does not take holds until it is written, deleted or cleared', () => {
  const told: string[] = [];
  keyValueStore.onChange((key) => told.push(key));
  const texts = () => Object.fromEntries(keyValueStore.keys().map((key) => [key, keyValueStore.text(key)]));
  keyValueStore.set('draft', 'old');
  keyValueStore.set('gone', 'old');

  mockPhone.isFull = true;
  keyValueStore.set('draft', 'new');
  keyValueStore.set('count', 3);
  keyValueStore.delete('gone');
  expect(texts()).toEqual({ draft: 'new', count: undefined });
  expect([keyValueStore.number('count'), keyValueStore.text('gone')]).toEqual([3, undefined]);
  expect(['draft', 'other'].map(keyValueStore.isWritten)).toEqual([false, true]);
  expect(told).toEqual(['draft', 'gone', 'draft', 'count', 'gone']);

  mockPhone.isFull = false;
  keyValueStore.set('draft', 'newest');
  keyValueStore.delete('count');
  expect(texts()).toEqual({ draft: 'newest' });
  expect(keyValueStore.isWritten('draft')).toBe(true);

  mockPhone.isFull = true;
  keyValueStore.set('draft', 'of the account before');
  keyValueStore.clear();
  expect(texts()).toEqual({});
});
