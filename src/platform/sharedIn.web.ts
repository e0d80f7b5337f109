import type { SharedIn } from './sharedIn';
import type { Unsubscribe } from './unsubscribe';

export type { SharedIn } from './sharedIn';

declare global {
  interface Window {
    /** Simulates another app that shares an item into this one. */
    shareIn?: (item: SharedIn) => void;
  }
}

/** The text after `?shared=` in the page's address. Further items arrive through `window.shareIn`. */
const sharedText = new URLSearchParams(window.location.search).get('shared');
let waiting: SharedIn | null = sharedText ? { text: sharedText } : null;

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
