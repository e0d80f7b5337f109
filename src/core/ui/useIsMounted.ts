import { type RefObject, useEffect, useRef } from 'react';

/** For work that may end after its component has gone: a late success must not close what has been opened since. */
export function useIsMounted(): RefObject<boolean> {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return isShown;
}
