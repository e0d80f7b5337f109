import { createContext } from 'react';

/** The library's stand-in, and what that leaves out. */
module.exports = {
  ...jest.requireActual('react-native-keyboard-controller/jest'),
  KeyboardContext: createContext(null),
};
