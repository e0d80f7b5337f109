import { useEffect, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import type { LayerProps } from './Layer';

export function Layer({ children, isCovered, isDialog = false, label, style }: LayerProps) {
  const view = useRef<View & HTMLElement>(null);
  useLayoutEffect(() => {
    if (view.current) view.current.inert = isCovered;
  }, [isCovered]);

  // The focus moves into a dialog when it opens, and back when it closes.
  useEffect(() => {
    const focusedBefore = document.activeElement;
    if (!isDialog || !(focusedBefore instanceof HTMLElement)) return;
    if (!view.current?.contains(focusedBefore)) view.current?.focus({ preventScroll: true });
    return () => {
      requestAnimationFrame(() => focusedBefore.focus({ preventScroll: true }));
    };
  }, [isDialog]);

  const dialog = isDialog ? ({ role: 'dialog', 'aria-modal': true, tabIndex: -1 } as const) : undefined;
  return (
    <View ref={view} aria-label={label} style={[style, { outlineStyle: 'solid', outlineWidth: 0 }]} {...dialog}>
      {children}
    </View>
  );
}
