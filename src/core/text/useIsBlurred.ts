import { useEffect, useRef, useState } from 'react';

/** Whether a text field has lost the focus. Delayed, so that a tap on the suggestions below the field still works. */
export function useIsBlurred(delayMs: number) {
  const [isBlurred, setBlurred] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    isBlurred,
    onFocus() {
      clearTimeout(timer.current);
      setBlurred(false);
    },
    onBlur() {
      timer.current = setTimeout(() => setBlurred(true), delayMs);
    },
  };
}
