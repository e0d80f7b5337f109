import { useEffect, useState } from 'react';
import { createStore } from 'zustand/vanilla';

/** How many first contents the screens wait for. */
const awaited = createStore(() => 0);

/** Nobody waits longer for the first content than so many milliseconds. */
const LONGEST = 3000;

/** For what stands in place of a first content: the rest of the app lets that one go first. */
export function useGoesFirst() {
  useEffect(() => {
    awaited.setState((count) => count + 1);
    return () => awaited.setState((count) => count - 1);
  }, []);
}

/** False until a frame with its first content is on screen: for what must not hold that frame up. */
export function useIsPastFirstFrame(): boolean {
  const [isPast, setPast] = useState(false);
  useEffect(() => {
    const go = () => setPast(true);
    const longest = setTimeout(go, LONGEST);
    let frame = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function look() {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      if (awaited.getState() === 0) frame = requestAnimationFrame(() => (timer = setTimeout(go)));
    }
    look();
    const stopLooking = awaited.subscribe(look);
    return () => {
      stopLooking();
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      clearTimeout(longest);
    };
  }, []);
  return isPast;
}
