import type { Unsubscribe } from '@/platform/unsubscribe';

/** As on a phone, one is asked alone: who lies above the screens, else the last to listen. */
let listeners: { listener: () => void; isAbove: boolean }[] = [];

function onKey({ key }: KeyboardEvent) {
  const isSystemDialogOpen = document.querySelector('dialog[open]') !== null; // the key is for that one
  if (key !== 'Escape' || isSystemDialogOpen) return;
  const asked = listeners.find(({ isAbove }) => isAbove) ?? listeners.at(-1);
  asked?.listener();
}

// On its way down: text fields keep their keys to themselves.
document.addEventListener('keydown', onKey, true);

/** A browser's own button leaves the page; the key that closes things is Escape. */
export function onBack(listener: () => void, isAbove = false): Unsubscribe {
  const own = { listener, isAbove };
  listeners = [...listeners, own];
  return () => {
    listeners = listeners.filter((other) => other !== own);
  };
}
