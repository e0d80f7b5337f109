import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { type ReactElement, useEffect, useId, useLayoutEffect } from 'react';
import { type Bars, showBars } from './bars';
import type { Unsubscribe } from './unsubscribe';

export type { Bars } from './bars';

// In mounting order. An update keeps its position.
const mounted = new Map<string, Bars>();

/**
 * Sets the look of the system bars while it is mounted. The last mounted one wins; props that it doesn't set come from
 * the earlier ones. It renders nothing.
 */
export function SystemBars({ icons, statusBackground, navigationBackground, hidden }: Bars): ReactElement {
  const id = useId();
  // Layout effects, since they are cleaned up when a screen is frozen, and run again when it becomes visible.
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

let lockCount = 0;

/** Keeps the screen on until the returned function is called. Does nothing if the system refuses. */
export function keepAwake(): Unsubscribe {
  const tag = `awake-${++lockCount}`;
  const activated = activateKeepAwakeAsync(tag).catch(() => {});
  return () => void activated.then(() => deactivateKeepAwake(tag)).catch(() => {});
}

/** Keeps the screen on while the component is mounted. */
export function useKeepAwake(): void {
  useEffect(() => keepAwake(), []);
}
