import { createMMKV } from 'react-native-mmkv';
import type { Remove } from './remove';

const store = createMMKV();

/** In a browser a `clear` tells the keys as they lie in localStorage. */
const browserPrefix = `${store.id}\\`;

/** What the phone keeps in the clear and reads at once. In a browser the library puts it into localStorage. */
export const keyValueStore = {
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
  clear(): void {
    store.clearAll();
  },
  /** Called with the key after each change, also for each key that a `clear` takes. */
  onChange(listener: (key: string) => void): Remove {
    const subscription = store.addOnValueChangedListener((key) =>
      listener(key.startsWith(browserPrefix) ? key.slice(browserPrefix.length) : key),
    );
    return () => subscription.remove();
  },
};
