import { type PressedProps, usePressable } from '@/platform/pressable';

/**
 * Takes the presses that miss a control: the frame around a field, the rest of a row, the shade beside a dialog. It is
 * no control itself: screen readers and the keyboard pass it by, so what it does must be within their reach otherwise.
 */
export function TouchArea(props: PressedProps) {
  return usePressable({ accessible: false, tabIndex: -1, ...props });
}
