import { Platform } from 'react-native';
import { createMMKV, type MMKV } from 'react-native-mmkv';

type Value = string | number | boolean;

function withUnwrittenValues(store: MMKV) {
  /** Changes that a full phone couldn't write. They last until the app ends. Undefined means deleted. */
  const unwritten = new Map<string, Value | undefined>();
  let notify = (_key: string) => {};
  let isDroppable = (_key: string) => false;

  const reader =
    <Kind extends Value>(kind: string, read: (key: string) => Kind | undefined) =>
    (key: string): Kind | undefined => {
      if (!unwritten.has(key)) return read(key);
      const value = unwritten.get(key);
      return typeof value === kind ? (value as Kind) : undefined;
    };

  /** Frees space: the library appends each change to its file, and `trim` removes the outdated values. */
  const compact = () => store.trim();

  /** Frees space: deletes the droppable values from disk. They last until the app ends. */
  function moveDroppableToMemory() {
    for (const key of store.getAllKeys().filter(isDroppable)) {
      const text = unwritten.has(key) ? unwritten.get(key) : store.getString(key);
      if (store.remove(key)) unwritten.set(key, text);
    }
  }

  /** Makes a change. If the storage is full, frees space and tries again. Returns whether the change was written. */
  function write(key: string, change: () => boolean): boolean {
    if (change()) return true;
    // A store that can't be read looks empty. Don't overwrite it: it may be readable later.
    if (isDroppable(key) || store.getAllKeys().length === 0) return false;
    for (const freeSpace of [compact, moveDroppableToMemory, compact]) {
      freeSpace();
      if (change()) return true;
    }
    return false;
  }

  return {
    text: reader('string', (key) => store.getString(key)),
    number: reader('number', (key) => {
      const value = store.getNumber(key);
      return Number.isNaN(value) ? undefined : value;
    }),
    flag: reader('boolean', (key) => store.getBoolean(key)),
    /** Never throws. Use `isWritten` for values that must survive a restart. */
    set(key: string, value: Value): void {
      const isWritten = write(key, () => {
        try {
          store.set(key, value);
          return true;
        } catch {
          return false;
        }
      });
      if (isWritten) unwritten.delete(key);
      else unwritten.set(key, value);
      notify(key);
    },
    /** Deleting also appends to the file, which may fail if the storage is full. */
    delete(key: string): void {
      const isGone = write(key, () => {
        store.remove(key);
        return !store.contains(key);
      });
      if (isGone) unwritten.delete(key);
      else unwritten.set(key, undefined);
      notify(key);
    },
    isWritten: (key: string): boolean => !unwritten.has(key),
    keys(): string[] {
      const written = store.getAllKeys().filter((key) => !unwritten.has(key));
      return [...written, ...[...unwritten.keys()].filter((key) => unwritten.get(key) !== undefined)];
    },
    /** False if the file can't be read. A readable store always contains at least the language. */
    isReadable: (): boolean => store.getAllKeys().length > 0,
    /**
     * Opens the file again if it couldn't be read. After a restart, an iPhone protects all files until it is unlocked,
     * but a push may start the app before. The library opens the file only once, and `trim` makes it forget that.
     * Returns whether other values are there now. They replace the values that were set meanwhile.
     */
    reopen(): boolean {
      if (store.getAllKeys().length > 0) return false;
      store.trim();
      if (store.getAllKeys().length === 0) return false;
      unwritten.clear();
      return true;
    },
    /** Works on a full phone. Doesn't call the listener. */
    clear(): void {
      unwritten.clear();
      store.clearAll();
    },
    /** Called with the key at each `set` and `delete`. */
    onChange(listener: (key: string) => void): void {
      notify = listener;
    },
    /** Chooses the keys that are deleted from disk if the storage is full: those of copies of server data. */
    setDroppableKeys(isChosen: (key: string) => boolean): void {
      isDroppable = isChosen;
    },
  };
}

/** Recovers the readable values of a damaged file. */
const open = (id: string) => withUnwrittenValues(createMMKV({ id, recoveryStrategy: 'recover-on-error' }));

/** Unencrypted storage with synchronous access. In a browser the library uses localStorage. */
export const keyValueStore = open('mmkv.default');
/** iOS only: set at the first start after an installation, since secure storage survives uninstalling the app. */
export const FIRST_START = 'first_start';
// Must run before any other value is written.
if (Platform.OS === 'ios' && keyValueStore.keys().length === 0) {
  keyValueStore.set(FIRST_START, true);
  // A store that can't be read looks empty too, but can't be written either. Then this may be a later start.
  if (!keyValueStore.isWritten(FIRST_START)) keyValueStore.delete(FIRST_START);
}

/** A second store for data that must survive a sign-out: `keyValueStore.clear` doesn't empty it. */
export const deviceStore = open('aside');
