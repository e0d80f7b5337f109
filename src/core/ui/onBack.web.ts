import type { Unsubscribe } from '@/platform/unsubscribe';

/** As on a phone, only one listener is called: that of the overlays, or else the latest. */
let listeners: { listener: () => void; isOverlay: boolean }[] = [];

function onKey({ key }: KeyboardEvent) {
  const isSystemDialogOpen = document.querySelector('dialog[open]') !== null; // Escape closes that dialog
  if (key !== 'Escape' || isSystemDialogOpen) return;
  const called = listeners.find(({ isOverlay }) => isOverlay) ?? listeners.at(-1);
  called?.listener();
}

// In the capture phase, since text fields stop the event.
document.addEventListener('keydown', onKey, true);

/** In a browser, Escape does what the back button does on a phone. The browser's own back button leaves the page. */
export function onBack(listener: () => void, { isOverlay = false } = {}): Unsubscribe {
  const entry = { listener, isOverlay };
  listeners = [...listeners, entry];
  return () => {
    listeners = listeners.filter((other) => other !== entry);
  };
}
