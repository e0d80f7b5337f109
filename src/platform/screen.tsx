import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { type ReactElement, useEffect, useId, useLayoutEffect } from 'react';
import { type Bars, showBars } from './bars';
import type { Unsubscribe } from './unsubscribe';

export type { Bars } from './bars';

// In the order of mounting; what changes keeps its place.
const mounted = new Map<string, Bars>();

/**
 * How the system's bars look while this is shown. The last one mounted holds; what it leaves open, the ones before it
 * decide. Draws nothing itself.
 */
export function SystemBars({ icons, statusBackground, navigationBackground, hidden }: Bars): ReactElement {
  const id = useId();
  // Layout effects, since those of a frozen screen end and begin anew when it comes back into view.
  useLayoutEffect(() => {
    mounted.set(id, { icons, statusBackground, navigationBackground, hidden });
    showBars([...mounted.values()]);
  }, [id, icons, statusBackground, navigationBackground, hidden]);
  useLayoutEffect(
    () => () => {
      mounted.delete(id);
      showBars([...mounted.values()]);
    },
    [id],
  );
  return <></>;
}

let locks = 0;

/** The phone does not fall asleep until this is taken back. Where the lock is refused, it just does. */
export function keepAwake(): Unsubscribe {
  const tag = `awake-${++locks}`;
  const taken = activateKeepAwakeAsync(tag).catch(() => {});
  return () => void taken.then(() => deactivateKeepAwake(tag)).catch(() => {});
}

/** For as long as the caller is mounted. */
export function useKeepAwake(): void {
  useEffect(() => keepAwake(), []);
}
