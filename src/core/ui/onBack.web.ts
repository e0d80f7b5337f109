import type { Remove } from '@/platform/remove';

/** As on a phone, the last to listen is asked alone. */
let listeners: { listener: () => void }[] = [];

function onKey({ key }: KeyboardEvent) {
  const isSystemDialogOpen = document.querySelector('dialog[open]') !== null; // the key is for that one
  if (key === 'Escape' && !isSystemDialogOpen) listeners.at(-1)?.listener();
}

// On its way down: text fields keep their keys to themselves.
document.addEventListener('keydown', onKey, true);

/** A browser's own button leaves the page; the key that closes things is Escape. */
export function onBack(listener: () => void): Remove {
  const own = { listener };
  listeners = [...listeners, own];
  return () => {
    listeners = listeners.filter((other) => other !== own);
  };
}
