import { useCallback, useSyncExternalStore } from 'react';
import { onStoredChange, type Stored } from './stored';

/** A stored value: `useStored(storage.user)`. Re-renders whenever the value changes. */
export function useStored<Value>({ key, get }: Stored<Value>): Value | undefined {
  const subscribe = useCallback((onChange: () => void) => onStoredChange(key, onChange), [key]);
  return useSyncExternalStore(subscribe, get);
}
