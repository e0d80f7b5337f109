import type { MMKV } from 'react-native-mmkv';

// Simulates how MMKV uses its file. Each write appends a value, and so does a removal. A full file is rewritten without
// outdated values. If less than a third of it is free then, the file has to grow. `trim` makes it smaller again.

/**
 * `isFull`: the file can't grow. `isLocked`: the app has started on a locked phone and can't read the file, so the store
 * is empty and rejects writes. This stays so after the phone is unlocked, until `trim` opens the file again.
 */
export const disk = { isFull: false, isLocked: false };

const PAGE_BYTES = 4096;

export function createMMKV(config?: { id: string }): MMKV {
  const store: MMKV = jest.requireActual('react-native-mmkv').createMMKV(config);
  const { set, remove, clearAll, getAllKeys, getString, getNumber, getBoolean } = store;
  /** The size of each current value. The file also contains outdated ones. */
  const currentValues = new Map<string, number>();
  const currentBytes = () => [...currentValues.values()].reduce((sum, bytes) => sum + bytes, 0);
  let [fileBytes, usedBytes] = [PAGE_BYTES, 0];

  let isClosed = false;
  const isReadable = () => !(isClosed ||= disk.isLocked);

  function append(bytes: number) {
    if (!isReadable()) return false;
    if (usedBytes + bytes >= fileBytes) {
      const neededBytes = (currentBytes() + bytes) * 1.5; // a third stays free
      if (neededBytes >= fileBytes && disk.isFull) return false;
      while (neededBytes >= fileBytes) fileBytes *= 2;
      usedBytes = currentBytes();
    }
    usedBytes += bytes;
    return true;
  }

  return Object.assign(store, {
    getAllKeys: () => (isReadable() ? getAllKeys() : []),
    getString: (key: string) => (isReadable() ? getString(key) : undefined),
    getNumber: (key: string) => (isReadable() ? getNumber(key) : undefined),
    getBoolean: (key: string) => (isReadable() ? getBoolean(key) : undefined),
    contains: (key: string) => isReadable() && currentValues.has(key),
    set(key: string, value: string) {
      const bytes = key.length + String(value).length;
      if (!append(bytes)) throw new Error(`Failed to set value for key "${key}"!`);
      currentValues.set(key, bytes);
      set(key, value);
    },
    remove(key: string) {
      if (!currentValues.has(key) || !append(key.length)) return false;
      currentValues.delete(key);
      return remove(key);
    },
    trim() {
      isClosed = false;
      usedBytes = currentBytes();
      while (fileBytes > Math.max(PAGE_BYTES, 2 * usedBytes)) fileBytes /= 2;
    },
    clearAll() {
      if (!isReadable()) return;
      currentValues.clear();
      [fileBytes, usedBytes] = [PAGE_BYTES, 0];
      clearAll();
    },
  });
}
