import {
  type ComponentProps,
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  Keyboard,
  type KeyboardEvent,
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
  TextInput,
  type TurboModule,
  TurboModuleRegistry,
  View,
  type ViewProps,
} from 'react-native';
import {
  type KeyboardAnimationContext,
  KeyboardAvoidingView,
  KeyboardAwareScrollView,
  KeyboardContext,
  KeyboardProvider,
  useKeyboardContext,
} from 'react-native-keyboard-controller';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { device } from '@/platform/device';
import { prefersReducedMotion } from '../theme/motion';

const keyboard = createStore(() => Keyboard.metrics()?.height ?? 0);
const follow = ({ endCoordinates }: KeyboardEvent) => keyboard.setState(endCoordinates.height);
Keyboard.addListener('keyboardWillShow', follow); // only an iPhone tells it ahead
Keyboard.addListener('keyboardDidShow', follow);
const fall = () => keyboard.setState(0);
Keyboard.addListener('keyboardWillHide', fall);
Keyboard.addListener('keyboardDidHide', fall);

/** What the keyboard takes of the window. Android leaves out the bar beneath it. */
export function useKeyboardHeight(): number {
  const { bottom } = useSafeAreaInsets();
  const height = useStore(keyboard);
  return height ? height + (device.os === 'android' ? bottom : 0) : 0;
}

type ListProps = ScrollViewProps & {
  /** What stays free between the field in use and the keyboard. */
  roomUnderField: number;
  ref?: Ref<ScrollView>;
};

/**
 * For a list with fields in its rows: the one in use stays above the keyboard. `FormScrollView` costs as much to open as
 * two rows do, and hardly any list is written in.
 */
export function ListScrollView({ roomUnderField, ref, children, ...list }: ListProps) {
  const view = useRef<ScrollView>(null);
  const rows = useRef<View>(null!);
  useImperativeHandle(ref, () => view.current!);
  const offset = useRef(0);
  const [hasField, setHasField] = useState(false);
  const keyboardHeight = useKeyboardHeight();
  // Not where the keyboard says that it stands: beside another app, that is told from the top of the phone's screen.
  const keyboardTop = useSafeAreaFrame().height - keyboardHeight;
  // Until the reader scrolls away from it.
  const holdsField = useRef(false);
  useEffect(() => {
    holdsField.current = keyboardHeight > 0;
  }, [keyboardHeight]);

  function showField() {
    holdsField.current = true;
    const field = TextInput.State.currentlyFocusedInput();
    if (!keyboardHeight || !field) return;
    const show = (listY: number) => (_x: number, y: number, _width: number, height: number) => {
      const least = listY + y + height + roomUnderField - keyboardTop;
      if (least > offset.current) view.current?.scrollTo({ y: least, animated: !prefersReducedMotion() });
    };
    const elsewhere = () => {}; // it belongs to another screen, or to what lies over this one
    view.current
      ?.getNativeScrollRef()
      ?.measureInWindow((_x, y) => field.measureLayout(rows.current, show(y), elsewhere));
  }

  return (
    <ScrollView
      {...list}
      ref={view}
      innerViewRef={rows}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        list.onScroll?.(event);
      }}
      onScrollBeginDrag={(event) => {
        holdsField.current = false;
        list.onScrollBeginDrag?.(event);
      }}
      onContentSizeChange={(width, height) => {
        list.onContentSizeChange?.(width, height);
        if (hasField && holdsField.current) showField(); // it has grown, or the keyboard has come
      }}
      onFocus={() => {
        setHasField(true);
        showField();
      }}
      {...{ onChange: showField }} // typing rises to the list as well, which its type lacks
    >
      {children}
      {hasField && <View style={{ height: keyboardHeight }} />}
    </ScrollView>
  );
}

/** What follows the keyboard from frame to frame is dear to start: it waits for the first screen that needs it. */
const follower = createStore<{ isNeeded: boolean; told?: KeyboardAnimationContext }>(() => ({ isNeeded: false }));

type Preloading = TurboModule & { preload: () => void };

/** Stands beneath the app, not around it, where each layer would make every change of a screen dearer. */
export function KeyboardFollower() {
  const isNeeded = useStore(follower, (state) => state.isNeeded);
  // An iPhone's first keyboard is slow, so it is made ready now: later this would take the focus from a field.
  useEffect(() => TurboModuleRegistry.get<Preloading>('KeyboardController')?.preload(), []);
  return (
    isNeeded && (
      <View aria-hidden style={[StyleSheet.absoluteFill, styles.follower]}>
        <KeyboardProvider preload={false}>
          <Tell />
        </KeyboardProvider>
      </View>
    )
  );
}

function Tell() {
  const told = useKeyboardContext();
  useLayoutEffect(() => follower.setState({ told }), [told]);
  return null;
}

function Following({ children }: { children: ReactNode }) {
  const told = useStore(follower, (state) => state.told);
  useLayoutEffect(() => follower.setState({ isNeeded: true }), []);
  return told && <KeyboardContext value={told}>{children}</KeyboardContext>;
}

/** Keeps the field in use above the keyboard. */
export const FormScrollView = (props: ComponentProps<typeof KeyboardAwareScrollView>) => (
  <Following>
    <KeyboardAwareScrollView {...props} />
  </Following>
);

/** A whole screen that ends above the keyboard. `covered`: what the keyboard may take of its bottom. */
export const AboveKeyboard = ({ covered, ...view }: ViewProps & { covered: number }) => (
  <Following>
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={-covered} {...view} />
  </Following>
);

const styles = StyleSheet.create({ follower: { pointerEvents: 'none' } });
