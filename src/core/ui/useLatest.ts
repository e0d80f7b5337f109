import { type RefObject, useEffect, useRef } from 'react';

/** For listeners that outlive a draw. Inside `memo`, where rows are, React's `useEffectEvent` keeps its first function. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useEffect(() => {
    latest.current = value;
  });
  return latest;
}
