import type { ComponentProps, Ref, RefCallback } from 'react';
import { FlatList, type FlatListProps, type ViewProps } from 'react-native';
import { KeyboardAvoidingView, KeyboardAwareScrollView, useKeyboardState } from 'react-native-keyboard-controller';
import Animated from 'react-native-reanimated';

export { KeyboardProvider } from 'react-native-keyboard-controller';

/** Keeps the field in use above the keyboard. */
export const FormScrollView = KeyboardAwareScrollView;

type ScrollViewProps = ComponentProps<typeof Animated.ScrollView>;
type ViewRef = RefCallback<unknown>;

function TwiceHeld({ ref, alsoRef, ...props }: ScrollViewProps & { alsoRef: ViewRef }) {
  const hold: ViewRef = (view) => {
    (ref as ViewRef)(view);
    alsoRef(view);
  };
  return <Animated.ScrollView {...props} ref={hold as ScrollViewProps['ref']} />;
}

type WithinProps = FlatListProps<unknown> &
  Pick<ScrollViewProps, 'animatedProps'> & { ref: ViewRef; listRef: Ref<FlatList> };

const ListWithin = ({ ref, listRef, animatedProps, ...list }: WithinProps) => (
  <FlatList
    {...list}
    ref={listRef}
    renderScrollComponent={(props) => <TwiceHeld {...props} animatedProps={animatedProps} alsoRef={ref} />}
  />
);

/**
 * Makes a list that does the same. It stands within what follows the keyboard, whose 91 hooks would otherwise run with
 * each new row.
 */
export const formList = (bottomOffset: number) =>
  function FormList({ ref, ...list }: FlatListProps<unknown> & { ref?: Ref<FlatList> }) {
    const inner = { ...list, listRef: ref, ScrollViewComponent: ListWithin as never };
    return <KeyboardAwareScrollView {...inner} bottomOffset={bottomOffset} />;
  } as unknown as typeof FlatList;

/** A whole screen that ends above the keyboard. `covered`: what the keyboard may take of its bottom. */
export const AboveKeyboard = ({ covered, ...view }: ViewProps & { covered: number }) => (
  <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-covered} {...view} />
);

export const useKeyboardHeight = () => useKeyboardState((state) => (state.isVisible ? state.height : 0));
