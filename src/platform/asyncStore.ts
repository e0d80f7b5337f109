import AsyncStorage from '@react-native-async-storage/async-storage';
import { Platform } from 'react-native';

/** In a browser the library shares localStorage with the other stores, so the keys need a prefix there. */
const prefix = Platform.OS === 'web' ? 'store:' : '';

/** Storage for larger values, which are read and written in the background. */
export const asyncStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(prefix + key),
  set: (key: string, value: string): Promise<void> => AsyncStorage.setItem(prefix + key, value),
  delete: (key: string): Promise<void> => AsyncStorage.removeItem(prefix + key),
  /** Not the library's `clear`: in a browser it empties the whole localStorage, including the tokens. */
  async clear(): Promise<void> {
    const keys = await AsyncStorage.getAllKeys();
    await AsyncStorage.multiRemove(keys.filter((key) => key.startsWith(prefix)));
  },
};
