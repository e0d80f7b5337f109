import { useEffect, useState } from 'react';
import { createStore } from 'zustand/vanilla';

/** The number of mounted placeholders for first content. */
const placeholders = createStore(() => 0);

const TIMEOUT_MS = 3000;

/** For placeholders such as `Loading`: while one is mounted, deferred work waits for the content. */
export function useDelayDeferredWork() {
  useEffect(() => {
    placeholders.setState((count) => count + 1);
    return () => placeholders.setState((count) => count - 1);
  }, []);
}

/** Defers work that would delay the first content: false until that is on screen, or for at most three seconds. */
export function useIsPastFirstFrame(): boolean {
  const [isPast, setPast] = useState(false);
  useEffect(() => {
    const finish = () => setPast(true);
    const timeout = setTimeout(finish, TIMEOUT_MS);
    let frame = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function check() {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      if (placeholders.getState() === 0) frame = requestAnimationFrame(() => (timer = setTimeout(finish)));
    }
    check();
    const unsubscribe = placeholders.subscribe(check);
    return () => {
      unsubscribe();
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      clearTimeout(timeout);
    };
  }, []);
  return isPast;
}
