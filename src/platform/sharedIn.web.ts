import type { Unsubscribe } from './unsubscribe';
import type { SharedIn } from './sharedIn';

export type { SharedIn } from './sharedIn';

declare global {
  interface Window {
    /** Does what another app does when it shares something into this one. */
    shareIn?: (item: SharedIn) => void;
  }
}

/** What stands after `?shared=` in the page's address; further items come through `window.shareIn`. */
const words = new URLSearchParams(window.location.search).get('shared');
let waiting: SharedIn | null = words ? { text: words } : null;

const listeners = new Set<(first: SharedIn | null) => void>();

window.shareIn = (item) => {
  waiting = item;
  listeners.forEach((listener) => listener(item));
};

export function onSharedIn(listener: (first: SharedIn | null) => void): Unsubscribe {
  listeners.add(listener);
  if (waiting) listener(waiting);
  return () => void listeners.delete(listener);
}

export function clearSharedIn(): void {
  waiting = null;
}
