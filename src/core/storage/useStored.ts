import { useCallback, useSyncExternalStore } from 'react';
import { onStoredChange, type Stored } from './stored';

/** The value under a key; redraws at each change, whoever writes it: `useStored(storage.user)`. */
export function useStored<Value>({ key, get }: Stored<Value>): Value | undefined {
  const subscribe = useCallback((redraw: () => void) => onStoredChange(key, redraw), [key]);
  return useSyncExternalStore(subscribe, get);
}
