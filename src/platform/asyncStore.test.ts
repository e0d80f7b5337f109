import AsyncStorage from '@react-native-async-storage/async-storage';
import { asyncStore } from './asyncStore';

test('clear takes what this store has set and leaves the rest, which in a browser holds the tokens', async () => {
  await AsyncStorage.setItem('secure:token', 'abc');
  await asyncStore.set('a', '1');
  await asyncStore.set('b', '2');
  expect(await asyncStore.get('a')).toBe('1');
  await asyncStore.clear();
  expect(await asyncStore.get('a')).toBeNull();
  expect(await AsyncStorage.getAllKeys()).toEqual(['secure:token']);
});
