import type { Remove } from '@/platform/remove';

/** A browser's own button leaves the page; the key that closes things is Escape. */
export function onBack(listener: () => void): Remove {
  const onKey = ({ key }: KeyboardEvent) => {
    const isSystemDialogOpen = document.querySelector('dialog[open]') !== null; // the key is for that one
    if (key === 'Escape' && !isSystemDialogOpen) listener();
  };
  // On its way down: text fields keep their keys to themselves.
  document.addEventListener('keydown', onKey, true);
  return () => document.removeEventListener('keydown', onKey, true);
}
