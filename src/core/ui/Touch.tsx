import { type ReactNode, type RefObject, useRef } from 'react';
import { type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native';
import { type PressedProps, usePressable } from '@/platform/pressable';
import { TARGET } from '../theme/size';
import { useTheme } from '../theme/theme';
import { touchControl } from './doubleTapGuard';

export type TouchProps = Omit<PressedProps, 'style' | 'children'> & {
  /** Decides its look under the finger: words and icons fade, filled buttons and pictures dim, rows are filled. */
  kind?: 'words' | 'solid' | 'row';
  /** Its request runs: it takes no press and looks as before. */
  busy?: boolean;
  /** It costs money or publishes: in the first second of a new view it takes no press, which may be meant for the old. */
  ignoresEarlyTaps?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  ref?: RefObject<View | null>;
};

/** Whatever can be pressed: large enough for a finger, and a button unless it is given another role. */
export function Touch({
  kind = 'words',
  busy = false,
  ignoresEarlyTaps = false,
  disabled,
  style,
  ref,
  ...props
}: TouchProps) {
  'use no memo';
  const { fill } = useTheme();
  const ownRef = useRef<View>(null);
  const viewRef = ref ?? ownRef;
  const isOff = !!disabled || busy;
  const name = props['aria-label'];
  const pressedLook = kind === 'row' ? { backgroundColor: fill } : styles[kind];
  return usePressable({
    ref: viewRef,
    role: 'button',
    'aria-busy': busy || undefined,
    disabled: isOff,
    onStartShouldSetResponderCapture: (event) =>
      touchControl(event, { view: viewRef.current, name, isOff, ignoresEarlyTaps }),
    style: ({ pressed }) => [styles.target, style, pressed && pressedLook, disabled && styles.disabled],
    ...props,
  });
}

const styles = StyleSheet.create({
  target: { minWidth: TARGET, minHeight: TARGET },
  words: { opacity: 0.5 },
  solid: { opacity: 0.7 },
  disabled: { opacity: 0.35 },
});
