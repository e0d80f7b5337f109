import { Platform } from 'react-native';
import { createMMKV, type MMKV } from 'react-native-mmkv';

type Value = string | number | boolean;

function through(store: MMKV) {
  /** What the phone has no room for: it holds until the app ends. Undefined = deleted. */
  const held = new Map<string, Value | undefined>();
  let tell = (_key: string) => {};

  const reader =
    <Kind extends Value>(kind: string, read: (key: string) => Kind | undefined) =>
    (key: string): Kind | undefined => {
      if (!held.has(key)) return read(key);
      const value = held.get(key);
      return typeof value === kind ? (value as Kind) : undefined;
    };

  return {
    text: reader('string', (key) => store.getString(key)),
    number: reader('number', (key) => {
      const value = store.getNumber(key);
      return Number.isNaN(value) ? undefined : value;
    }),
    flag: reader('boolean', (key) => store.getBoolean(key)),
    /** Never throws: ask `isWritten` about what must outlive the app. */
    set(key: string, value: Value): void {
      try {
        store.set(key, value);
        held.delete(key);
      } catch {
        held.set(key, value);
      }
      tell(key);
    },
    /** A full phone may have no room for the note that a value is gone. */
    delete(key: string): void {
      store.remove(key);
      if (store.contains(key)) held.set(key, undefined);
      else held.delete(key);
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
  };
}

/** What the phone keeps in the clear and reads at once. In a browser the library puts it into localStorage. */
export const keyValueStore = through(createMMKV());
/** There from the first start of an installed app until that has taken note of it; on iOS, where secrets outlive an app. */
export const FIRST_START = 'first_start';
const isFirstStart = Platform.OS === 'ios' && keyValueStore.keys().length === 0; // here, before anybody writes
if (isFirstStart) keyValueStore.set(FIRST_START, true);

/** Apart from it: no `clear` of the one reaches the other. */
export const asideStore = through(createMMKV({ id: 'aside' }));
