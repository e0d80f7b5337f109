import { useEffect, useRef, useState } from 'react';

/** Whether a text field has lost the focus. Delayed, so that a tap on the suggestions below the field still works. */
export function useIsLeft(delayMs: number) {
  const [isLeft, setLeft] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    isLeft,
    onFocus() {
      clearTimeout(timer.current);
      setLeft(false);
    },
    onBlur() {
      timer.current = setTimeout(() => setLeft(true), delayMs);
    },
  };
}
