import type { MMKV } from 'react-native-mmkv';

// Simulates how MMKV uses its file. Each write appends a value, and so does a removal. A full file is rewritten without
// outdated values. If less than a third of it is free then, the file has to grow.

/**
 * `isFull`: the file can't grow. `isLocked`: the phone is locked and the file can't be read, so the store is empty and
 * rejects writes.
 */
export const disk = { isFull: false, isLocked: false };

const PAGE = 4096;

export function createMMKV(config?: { id: string }): MMKV {
  const store: MMKV = jest.requireActual('react-native-mmkv').createMMKV(config);
  const { set, remove, clearAll } = store;
  const live = new Map<string, number>();
  const liveBytes = () => [...live.values()].reduce((sum, bytes) => sum + bytes, 0);
  let [size, end] = [PAGE, 0];

  function append(bytes: number) {
    if (disk.isLocked) return false;
    if (end + bytes >= size) {
      const needed = (liveBytes() + bytes) * 1.5;
      if (needed >= size && disk.isFull) return false;
      while (needed >= size) size *= 2;
      end = liveBytes();
    }
    end += bytes;
    return true;
  }

  return Object.assign(store, {
    set(key: string, value: string) {
      const bytes = key.length + String(value).length;
      if (!append(bytes)) throw new Error(`Failed to set value for key "${key}"!`);
      live.set(key, bytes);
      set(key, value);
    },
    remove(key: string) {
      if (!live.has(key) || !append(key.length)) return false;
      live.delete(key);
      return remove(key);
    },
    trim() {
      end = liveBytes();
      while (size > Math.max(PAGE, 2 * end)) size /= 2;
    },
    clearAll() {
      live.clear();
      [size, end] = [PAGE, 0];
      clearAll();
    },
  });
}
