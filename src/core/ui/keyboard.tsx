import { KeyboardAwareScrollView, useKeyboardState } from 'react-native-keyboard-controller';

export { KeyboardProvider } from 'react-native-keyboard-controller';

/** Keeps the field in use above the keyboard. */
export const FormScrollView = KeyboardAwareScrollView;

export const useKeyboardHeight = () => useKeyboardState((state) => (state.isVisible ? state.height : 0));
