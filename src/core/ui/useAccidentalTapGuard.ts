import { useLayoutEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { refuseTouch } from '@/platform/refuseTouch';

const AIMING_MS = 500;

/** For rows with buttons that may move: half a second long they take no press, since that was aimed at another one. */
export function useAccidentalTapGuard() {
  const movedAt = useRef(-AIMING_MS);
  /** The last rows there were: what a search finds may come after a moment without any. */
  const seen = useRef<number[]>([]);
  return {
    move() {
      movedAt.current = performance.now();
    },
    /** Whether another row lies where one was before. */
    hasOthers(ids: number[]) {
      const isAnother = seen.current.some((id, index) => index < ids.length && ids[index] !== id);
      if (ids.length > 0) seen.current = ids;
      return isAnother;
    },
    /** Of a view around the rows: `onStartShouldSetResponderCapture`. */
    blockTap(event: GestureResponderEvent) {
      if (performance.now() - movedAt.current < AIMING_MS) refuseTouch(event);
      return false;
    },
  };
}

/** The same where a search alone moves the rows: gives `take`. */
export function useAccidentalTapGuardFor(ids: number[]) {
  const { move, hasOthers, blockTap } = useAccidentalTapGuard();
  useLayoutEffect(() => {
    if (hasOthers(ids)) move();
  });
  return blockTap;
}
