import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/** What the phone keeps under lock. Keys are letters, digits and `_`. Every call may fail. */
export const secureStore = {
  get: (key: string): Promise<string | null> => getItemAsync(key),
  set: (key: string, value: string): Promise<void> => setItemAsync(key, value),
  delete: (key: string): Promise<void> => deleteItemAsync(key),
};
