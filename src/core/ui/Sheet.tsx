import { useState } from 'react';
import { MountedSheet, type SheetProps } from './MountedSheet';

/** A bottom sheet over the dimmed app. While it is closed, nothing is mounted. */
export function Sheet({ open, ...props }: SheetProps) {
  const [isDrawn, setDrawn] = useState(open);
  if (open && !isDrawn) setDrawn(true);
  return isDrawn ? <MountedSheet open={open} onGone={() => setDrawn(false)} {...props} /> : null;
}
