import { type PressedProps, usePressable } from '@/platform/pressable';

/**
 * Handles presses beside a control: on the frame of a field, on the rest of a row, on the backdrop of a dialog. Screen
 * readers and the keyboard skip it, so its action must also be available from a real control.
 */
export function TouchArea(props: PressedProps) {
  return usePressable({ accessible: false, tabIndex: -1, ...props });
}
