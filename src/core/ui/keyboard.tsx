import type { ViewProps } from 'react-native';
import { KeyboardAvoidingView, KeyboardAwareScrollView, useKeyboardState } from 'react-native-keyboard-controller';

export { KeyboardProvider } from 'react-native-keyboard-controller';

/** Keeps the field in use above the keyboard. */
export const FormScrollView = KeyboardAwareScrollView;

/** A whole screen that ends above the keyboard. `covered`: what the keyboard may take of its bottom. */
export const AboveKeyboard = ({ covered, ...view }: ViewProps & { covered: number }) => (
  <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-covered} {...view} />
);

export const useKeyboardHeight = () => useKeyboardState((state) => (state.isVisible ? state.height : 0));
