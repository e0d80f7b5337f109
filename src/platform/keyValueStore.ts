import { Platform } from 'react-native';
import { createMMKV, type MMKV } from 'react-native-mmkv';

type Value = string | number | boolean;

function through(store: MMKV) {
  /** What the phone has no room for: it holds until the app ends. Undefined = deleted. */
  const held = new Map<string, Value | undefined>();
  let tell = (_key: string) => {};
  let isSpare = (_key: string) => false;

  const reader =
    <Kind extends Value>(kind: string, read: (key: string) => Kind | undefined) =>
    (key: string): Kind | undefined => {
      if (!held.has(key)) return read(key);
      const value = held.get(key);
      return typeof value === kind ? (value as Kind) : undefined;
    };

  /** The library writes each value behind the last, and leaves out what is outdated only here, or in a larger file. */
  const compact = () => store.trim();

  function dropSpare() {
    for (const key of store.getAllKeys().filter(isSpare)) {
      const text = held.has(key) ? held.get(key) : store.getString(key);
      if (store.remove(key)) held.set(key, text);
    }
  }

  function insist(key: string, change: () => boolean): boolean {
    if (change()) return true;
    // One that can't be read is empty too: what it holds must not be written over once it can.
    if (isSpare(key) || store.getAllKeys().length === 0) return false;
    return [compact, dropSpare, compact].some((makeRoom) => {
      makeRoom();
      return change();
    });
  }

  return {
    text: reader('string', (key) => store.getString(key)),
    number: reader('number', (key) => {
      const value = store.getNumber(key);
      return Number.isNaN(value) ? undefined : value;
    }),
    flag: reader('boolean', (key) => store.getBoolean(key)),
    /** Never throws: ask `isWritten` about what must outlive the app. */
    set(key: string, value: Value): void {
      const isWritten = insist(key, () => {
        try {
          store.set(key, value);
          return true;
        } catch {
          return false;
        }
      });
      if (isWritten) held.delete(key);
      else held.set(key, value);
      tell(key);
    },
    /** A full phone may have no room for the note that a value is gone. */
    delete(key: string): void {
      const isGone = insist(key, () => {
        store.remove(key);
        return !store.contains(key);
      });
      if (isGone) held.delete(key);
      else held.set(key, undefined);
      tell(key);
    },
    isWritten: (key: string): boolean => !held.has(key),
    keys(): string[] {
      const written = store.getAllKeys().filter((key) => !held.has(key));
      return [...written, ...[...held.keys()].filter((key) => held.get(key) !== undefined)];
    },
    /** Needs no room. Tells nobody. */
    clear(): void {
      held.clear();
      store.clearAll();
    },
    /** Called with the key at each `set` and `delete`. */
    onChange(listener: (key: string) => void): void {
      tell = listener;
    },
    /** Tells the texts that a full phone drops for all others. They too hold until the app ends. */
    onFull(drops: (key: string) => boolean): void {
      isSpare = drops;
    },
  };
}

/** A damaged file gives what can still be read of it. */
const open = (id: string) => through(createMMKV({ id, recoveryStrategy: 'recover-on-error' }));

/** What the phone keeps in the clear and reads at once. In a browser the library puts it into localStorage. */
export const keyValueStore = open('mmkv.default');
/** There from the first start of an installed app until that has taken note of it; on iOS, where secrets outlive an app. */
export const FIRST_START = 'first_start';
// Here, before anybody writes.
if (Platform.OS === 'ios' && keyValueStore.keys().length === 0) {
  keyValueStore.set(FIRST_START, true);
  if (!keyValueStore.isWritten(FIRST_START)) keyValueStore.delete(FIRST_START); // it only can't be read now
}

/** Apart from it: no `clear` of the one reaches the other. */
export const asideStore = open('aside');
