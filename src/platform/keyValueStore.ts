import { Platform } from 'react-native';
import { createMMKV, type MMKV } from 'react-native-mmkv';
import type { Remove } from './remove';

const through = (store: MMKV) => ({
  text: (key: string): string | undefined => store.getString(key),
  number(key: string): number | undefined {
    const value = store.getNumber(key);
    return Number.isNaN(value) ? undefined : value;
  },
  flag: (key: string): boolean | undefined => store.getBoolean(key),
  set(key: string, value: string | number | boolean): void {
    store.set(key, value);
  },
  delete(key: string): void {
    store.remove(key);
  },
  keys: (): string[] => store.getAllKeys(),
  clear(): void {
    store.clearAll();
  },
  /** Called with the key after each change, also for each key that a `clear` takes. */
  onChange(listener: (key: string) => void): Remove {
    const browserPrefix = `${store.id}\\`; // there a `clear` tells the keys as they lie in localStorage
    const subscription = store.addOnValueChangedListener((key) =>
      listener(key.startsWith(browserPrefix) ? key.slice(browserPrefix.length) : key),
    );
    return () => subscription.remove();
  },
});

/** What the phone keeps in the clear and reads at once. In a browser the library puts it into localStorage. */
export const keyValueStore = through(createMMKV());
/** There from the first start of an installed app until that has taken note of it; on iOS, where secrets outlive an app. */
export const FIRST_START = 'first_start';
const isFirstStart = Platform.OS === 'ios' && keyValueStore.keys().length === 0; // here, before anybody writes
if (isFirstStart) keyValueStore.set(FIRST_START, true);

/** Apart from it: no `clear` of the one reaches the other. */
export const asideStore = through(createMMKV({ id: 'aside' }));
