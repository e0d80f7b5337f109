import { useEffect, useRef, useState } from 'react';

/** Whether a field has been left. It tells so a little later: a tap on the rows under the field still has to land. */
export function useIsLeft(lingerMs: number) {
  const [isLeft, setLeft] = useState(false);
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(leaving.current), []);
  return {
    isLeft,
    onFocus() {
      clearTimeout(leaving.current);
      setLeft(false);
    },
    onBlur() {
      leaving.current = setTimeout(() => setLeft(true), lingerMs);
    },
  };
}
