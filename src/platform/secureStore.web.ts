import { withMemoryFallback } from './memoryFallback';

/** A browser has nothing under lock: this stands in for it. No other store's `clear` takes keys of this prefix. */
const place = (key: string) => `secure:${key}`;

export const secureStore = withMemoryFallback({
  get: async (key) => localStorage.getItem(place(key)),
  set: async (key, value) => localStorage.setItem(place(key), value),
  delete: async (key) => localStorage.removeItem(place(key)),
});
