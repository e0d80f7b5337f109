import { NativeModules } from 'react-native';

/** iOS returns the size as an array, Android as an object. The fake of jest-expo still uses callbacks. */
const size = Object.assign([400, 300], { width: 400, height: 300 });

Object.defineProperty(NativeModules, 'ImageLoader', {
  value: { getSize: async () => size, prefetchImage: async () => {} },
});
