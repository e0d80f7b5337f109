import { type RefObject, useEffect, useRef } from 'react';

/** For requests that may end after their component has unmounted: a late success must not close another dialog. */
export function useIsMounted(): RefObject<boolean> {
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return isMounted;
}
