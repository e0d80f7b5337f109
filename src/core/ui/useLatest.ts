import { type RefObject, useInsertionEffect, useRef } from 'react';

/**
 * For listeners that outlive a draw. Inside `memo`, where rows are, React's `useEffectEvent` keeps its first function.
 * A hook for rows names the result `…Ref`: React Compiler knows a ref by its name, and would else redraw what uses it.
 */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  // Before any other effect: a list may tell of its end while it is being drawn.
  useInsertionEffect(() => {
    latest.current = value;
  });
  return latest;
}
