import AsyncStorage from '@react-native-async-storage/async-storage';

const prefix = 'store:';

/** Larger things, read and written in the background. */
export const asyncStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(prefix + key),
  set: (key: string, value: string): Promise<void> => AsyncStorage.setItem(prefix + key, value),
  delete: (key: string): Promise<void> => AsyncStorage.removeItem(prefix + key),
  /** Only keys of this store: the library's own `clear` empties a browser's whole localStorage, tokens included. */
  async clear(): Promise<void> {
    const keys = await AsyncStorage.getAllKeys();
    await AsyncStorage.multiRemove(keys.filter((key) => key.startsWith(prefix)));
  },
};
