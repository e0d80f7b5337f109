import { useEffect, useState } from 'react';
import { createStore } from 'zustand/vanilla';

/** The number of mounted placeholders, such as the spinner of a feed that is loading. */
const placeholders = createStore(() => 0);

const TIMEOUT_MS = 3000;

/**
 * Call it in a component that is shown while content is loading, such as `Loading`. `useIsContentShown` waits for it.
 */
export function useReportPlaceholder() {
  useEffect(() => {
    placeholders.setState((count) => count + 1);
    return () => placeholders.setState((count) => count - 1);
  }, []);
}

/**
 * For work that can wait, such as loading suggestions: it would delay the first content of the screen. False until that
 * content is visible, but for three seconds at most.
 */
export function useIsContentShown(): boolean {
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const finish = () => setShown(true);
    const timeout = setTimeout(finish, TIMEOUT_MS);
    let frame = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function check() {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      // The timer runs after the frame with the content has been drawn.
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
  return isShown;
}
