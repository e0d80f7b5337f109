import { createContext } from 'react';

/** The library's own mock, which lacks `KeyboardContext`. */
module.exports = {
  ...jest.requireActual('react-native-keyboard-controller/jest'),
  KeyboardContext: createContext(null),
};
