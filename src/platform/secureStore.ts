import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/** A push may start the app while the phone is locked. */
const options = { keychainAccessible: AFTER_FIRST_UNLOCK };

/** What the phone keeps under lock. Keys are letters, digits and `_`. Every call may fail, for a moment or for good. */
export const secureStore = {
  get: (key: string): Promise<string | null> => getItemAsync(key),
  async set(key: string, value: string): Promise<void> {
    await deleteItemAsync(key); // to a value that is there iOS would not apply the options
    await setItemAsync(key, value, options);
  },
  delete: (key: string): Promise<void> => deleteItemAsync(key),
};
