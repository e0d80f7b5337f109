import { withMemoryFallback } from './memoryFallback';

/** An unencrypted replacement, since browsers have no secure storage. `clear` of the other stores skips this prefix. */
const storageKey = (key: string) => `secure:${key}`;

export const secureStore = withMemoryFallback({
  get: async (key) => localStorage.getItem(storageKey(key)),
  set: async (key, value) => localStorage.setItem(storageKey(key), value),
  delete: async (key) => localStorage.removeItem(storageKey(key)),
});
