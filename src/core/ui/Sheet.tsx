import { useState } from 'react';
import { DrawnSheet, type SheetProps } from './DrawnSheet';

/** A bottom sheet over the dimmed app. While it is closed, nothing is mounted. */
export function Sheet({ open, ...props }: SheetProps) {
  const [isDrawn, setDrawn] = useState(open);
  if (open && !isDrawn) setDrawn(true);
  return isDrawn ? <DrawnSheet open={open} onGone={() => setDrawn(false)} {...props} /> : null;
}
