import { useEffect, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import type { LayerProps } from './Layer';

export function Layer({ children, isCovered, isDialog = false, label, style }: LayerProps) {
  const view = useRef<View & HTMLElement>(null);
  useLayoutEffect(() => {
    if (view.current) view.current.inert = isCovered;
  }, [isCovered]);

  // The keyboard's focus moves into a dialog and back to where it was.
  useEffect(() => {
    const before = document.activeElement;
    if (!isDialog || !(before instanceof HTMLElement)) return;
    if (!view.current?.contains(before)) view.current?.focus({ preventScroll: true });
    return () => {
      requestAnimationFrame(() => before.focus({ preventScroll: true }));
    };
  }, [isDialog]);

  const dialog = isDialog ? ({ role: 'dialog', 'aria-modal': true, tabIndex: -1 } as const) : undefined;
  return (
    <View ref={view} aria-label={label} style={[style, { outlineStyle: 'solid', outlineWidth: 0 }]} {...dialog}>
      {children}
    </View>
  );
}
