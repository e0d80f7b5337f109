import { withMemoryFallback } from './memoryFallback';

/** An unencrypted replacement, since browsers have no secure storage. `clear` of the other stores skips this prefix. */
const place = (key: string) => `secure:${key}`;

export const secureStore = withMemoryFallback({
  get: async (key) => localStorage.getItem(place(key)),
  set: async (key, value) => localStorage.setItem(place(key), value),
  delete: async (key) => localStorage.removeItem(place(key)),
});
