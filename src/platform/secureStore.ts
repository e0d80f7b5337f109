import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { withMemoryFallback } from './memoryFallback';

/** A push may start the app while the phone is locked. */
const options = { keychainAccessible: AFTER_FIRST_UNLOCK };

/** What the phone keeps under lock. Keys are letters, digits and `_`. Reads and deletions may fail, for a moment or for good. */
export const secureStore = withMemoryFallback({
  get: (key) => getItemAsync(key),
  set: (key, value) => setItemAsync(key, value, options),
  delete: (key) => deleteItemAsync(key),
});
