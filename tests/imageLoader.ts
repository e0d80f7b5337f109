import { NativeModules } from 'react-native';

/** In place of jest-expo's, which answers by a callback as React Native once did. iOS tells a pair, Android a record. */
const size = Object.assign([400, 300], { width: 400, height: 300 });

Object.defineProperty(NativeModules, 'ImageLoader', {
  value: { getSize: async () => size, prefetchImage: async () => {} },
});
