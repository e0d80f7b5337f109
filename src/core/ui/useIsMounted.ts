import { type RefObject, useEffect, useRef } from 'react';

/**
 * For requests that may end after their component has unmounted. For example, a late success must not close a dialog
 * that was opened since.
 */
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
