import { type RefObject, useInsertionEffect, useRef } from 'react';

/**
 * A ref to the latest value, for listeners that outlive a render. Unlike React's `useEffectEvent`, it also works inside
 * `memo`, where that keeps the first function. In hooks for list rows, name the result `…Ref`: React Compiler
 * recognises refs by name, and otherwise re-renders what uses them.
 */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  // An insertion effect runs first: a list may call `onEndReached` in the layout phase.
  useInsertionEffect(() => {
    latest.current = value;
  });
  return latest;
}
