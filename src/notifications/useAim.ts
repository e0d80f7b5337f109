import { useLayoutEffect, useRef } from 'react';
import type { GestureResponderEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { refuseTouch } from '@/platform/refuseTouch';

/** So far from its top a list may be, and still be at it. */
export const TOP = 10;
const AIMING_MS = 500;

/**
 * A notification that comes in moves all others at the top of the list: half a second long they take no press, since that
 * was aimed at another one.
 */
export function useAim(newest: number | undefined) {
  const offset = useRef(0);
  const movedAt = useRef(-AIMING_MS);
  useLayoutEffect(() => {
    if (offset.current <= TOP) movedAt.current = performance.now();
  }, [newest]);

  return {
    /** For the view around the list. */
    around: {
      onStartShouldSetResponderCapture(event: GestureResponderEvent) {
        if (performance.now() - movedAt.current < AIMING_MS) refuseTouch(event);
        return false;
      },
    },
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      offset.current = nativeEvent.contentOffset.y;
    },
  };
}
