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
  type KeyboardMetrics,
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
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { device } from '@/platform/device';
import { isLessMotion } from '../theme/motion';

/** Where the keyboard stands, while it is up. */
const keyboard = createStore<KeyboardMetrics | undefined>(() => Keyboard.metrics());
const rise = ({ endCoordinates }: KeyboardEvent) => keyboard.setState(endCoordinates);
Keyboard.addListener('keyboardWillShow', rise); // only an iPhone tells it ahead
Keyboard.addListener('keyboardDidShow', rise);
const fall = () => keyboard.setState(undefined, true);
Keyboard.addListener('keyboardWillHide', fall);
Keyboard.addListener('keyboardDidHide', fall);

/** What the keyboard takes of the window. Android leaves out the bar beneath it. */
export function useKeyboardHeight(): number {
  const { bottom } = useSafeAreaInsets();
  const height = useStore(keyboard)?.height;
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
export function ListScrollView({ roomUnderField, ref, children, onScroll, onContentSizeChange, ...list }: ListProps) {
  const view = useRef<ScrollView>(null);
  const rows = useRef<View>(null!);
  useImperativeHandle(ref, () => view.current!);
  const offset = useRef(0);
  const [hasField, setHasField] = useState(false);

  function showField() {
    const top = keyboard.getState()?.screenY;
    const field = TextInput.State.currentlyFocusedInput();
    if (top === undefined || !field) return;
    const show = (listY: number) => (_x: number, y: number, _width: number, height: number) => {
      const least = listY + y + height + roomUnderField - top;
      if (least > offset.current) view.current?.scrollTo({ y: least, animated: !isLessMotion() });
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
        onScroll?.(event);
      }}
      onContentSizeChange={(width, height) => {
        onContentSizeChange?.(width, height);
        if (hasField) showField(); // it has grown, or the keyboard has come
      }}
      onFocus={() => {
        setHasField(true);
        showField();
      }}
    >
      {children}
      {hasField && <KeyboardRoom />}
    </ScrollView>
  );
}

/** Lets the last rows rise above the keyboard, too. */
const KeyboardRoom = () => <View style={{ height: useKeyboardHeight() }} />;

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
