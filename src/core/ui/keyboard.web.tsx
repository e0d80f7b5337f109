import { ScrollView, type ScrollViewProps, View, type ViewProps } from 'react-native';

// A browser keeps the field in use in view by itself, and needs none of the library at its start.

export const KeyboardFollower = () => null;

export const ListScrollView = ({ roomUnderField: _, ...props }: ScrollViewProps & { roomUnderField: number }) => (
  <ScrollView {...props} />
);

export const FormScrollView = ({ bottomOffset: _, ...props }: ScrollViewProps & { bottomOffset?: number }) => (
  <ScrollView {...props} />
);

export const AboveKeyboard = ({ covered: _, ...view }: ViewProps & { covered: number }) => <View {...view} />;

export const useKeyboardHeight = () => 0;
