import { useLayoutEffect, useRef } from 'react';
import type { GestureResponderEvent, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { refuseTouch } from '@/platform/refuseTouch';

const TOP = 10;
const AIMED_MS = 500;

/**
 * For rows that come on top by themselves. Further down the list holds its place. At its top all rows move: half a
 * second long they take no press, since that was aimed at another one.
 */
export function useHeldPlace(newest: number | undefined) {
  const offset = useRef(0);
  const movedAt = useRef(-AIMED_MS);
  useLayoutEffect(() => {
    if (offset.current <= TOP) movedAt.current = performance.now();
  }, [newest]);

  return {
    list: {
      maintainVisibleContentPosition: { minIndexForVisible: 0, autoscrollToTopThreshold: TOP },
      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        offset.current = nativeEvent.contentOffset.y;
      },
      scrollEventThrottle: 50,
    },
    around: {
      onStartShouldSetResponderCapture(event: GestureResponderEvent) {
        if (performance.now() - movedAt.current < AIMED_MS) refuseTouch(event);
        return false;
      },
    },
  };
}
