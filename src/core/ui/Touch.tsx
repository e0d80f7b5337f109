import { type ReactNode, type RefObject, useRef } from 'react';
import { type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native';
import { type PressedProps, usePressable } from '@/platform/pressable';
import { TARGET } from '../theme/size';
import { useTheme } from '../theme/theme';
import { touchControl } from './doubleTapGuard';

export type TouchProps = Omit<PressedProps, 'style' | 'children'> & {
  /**
   * How it looks while pressed. `words`: texts and icons fade. `solid`: filled buttons and pictures dim. `row`: gets a
   * background.
   */
  kind?: 'words' | 'solid' | 'row';
  /** While its request runs: ignores presses, but doesn't fade like a disabled control. */
  busy?: boolean;
  /**
   * For buttons that publish or cost money: ignores taps in the first second of a new screen. They may be meant for the
   * previous one.
   */
  ignoresEarlyTaps?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  ref?: RefObject<View | null>;
};

/**
 * The base of every control that can be pressed: at least 44 points each way, and a button for screen readers by
 * default.
 */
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
  const isDisabled = !!disabled || busy;
  const label = props['aria-label'];
  const pressedStyle = kind === 'row' ? { backgroundColor: fill } : styles[kind];
  return usePressable({
    ref: viewRef,
    role: 'button',
    'aria-busy': busy || undefined,
    disabled: isDisabled,
    onStartShouldSetResponderCapture: (event) =>
      touchControl(event, { view: viewRef.current, label, isDisabled, ignoresEarlyTaps }),
    style: ({ pressed }) => [styles.target, style, pressed && pressedStyle, disabled && styles.disabled],
    ...props,
  });
}

const styles = StyleSheet.create({
  target: { minWidth: TARGET, minHeight: TARGET },
  words: { opacity: 0.5 },
  solid: { opacity: 0.7 },
  disabled: { opacity: 0.35 },
});
