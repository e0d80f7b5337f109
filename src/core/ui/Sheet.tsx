import { useState } from 'react';
import { MountedSheet, type SheetProps } from './MountedSheet';

/** A bottom sheet over the dimmed app. While it is closed, nothing is mounted. */
export function Sheet({ open, ...props }: SheetProps) {
  const [isMounted, setMounted] = useState(open);
  if (open && !isMounted) setMounted(true);
  return isMounted ? <MountedSheet open={open} onClosed={() => setMounted(false)} {...props} /> : null;
}
