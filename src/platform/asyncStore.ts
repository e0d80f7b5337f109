import AsyncStorage from '@react-native-async-storage/async-storage';
import { Platform } from 'react-native';

/** In a browser the library shares localStorage with the other stores. On a phone an older version's keys are read too. */
const prefix = Platform.OS === 'web' ? 'store:' : '';

/** Larger things, read and written in the background. */
export const asyncStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(prefix + key),
  set: (key: string, value: string): Promise<void> => AsyncStorage.setItem(prefix + key, value),
  delete: (key: string): Promise<void> => AsyncStorage.removeItem(prefix + key),
  /** The library's own `clear` empties a browser's whole localStorage, tokens included. */
  async clear(): Promise<void> {
    const keys = await AsyncStorage.getAllKeys();
    await AsyncStorage.multiRemove(keys.filter((key) => key.startsWith(prefix)));
  },
};
