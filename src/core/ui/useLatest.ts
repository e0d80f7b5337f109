import { type RefObject, useEffect, useRef } from 'react';

/**
 * For listeners that outlive a draw. Inside `memo`, where rows are, React's `useEffectEvent` keeps its first function.
 * A hook for rows names the result `…Ref`: React Compiler knows a ref by its name, and would else redraw what uses it.
 */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useEffect(() => {
    latest.current = value;
  });
  return latest;
}
