import type { Remove } from '@/platform/remove';

/** A browser's own button leaves the page; the key that closes things is Escape. */
export function onBack(listener: () => void): Remove {
  const onKey = ({ key }: KeyboardEvent) => key === 'Escape' && listener();
  // On its way down: text fields keep their keys to themselves.
  document.addEventListener('keydown', onKey, true);
  return () => document.removeEventListener('keydown', onKey, true);
}
