import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { withMemoryFallback } from './memoryFallback';

/** The values must be readable while the phone is locked, since a push may start the app then. */
const options = { keychainAccessible: AFTER_FIRST_UNLOCK };

/** Encrypted storage. Keys consist of letters, digits and `_`. Reading and deleting may fail, temporarily or always. */
export const secureStore = withMemoryFallback({
  get: (key) => getItemAsync(key),
  set: (key, value) => setItemAsync(key, value, options),
  delete: (key) => deleteItemAsync(key),
});
