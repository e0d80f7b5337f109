import { useState } from 'react';
import { DrawnSheet, type SheetProps } from './DrawnSheet';

/** Rises from the bottom over the dimmed app. Closed, it costs nothing. */
export function Sheet({ open, ...props }: SheetProps) {
  const [isDrawn, setDrawn] = useState(open);
  if (open && !isDrawn) setDrawn(true);
  return isDrawn ? <DrawnSheet open={open} onGone={() => setDrawn(false)} {...props} /> : null;
}
