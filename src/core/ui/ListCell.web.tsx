import { useEffect, useRef } from 'react';
import { type LayoutChangeEvent, View, type ViewProps } from 'react-native';
import { useLatest } from './useLatest';

/**
 * A phone tells when a row has moved, a browser only when it has grown. The list would take the difference for a gap
 * between two rows, lose its window in it, and draw all that it has.
 */
export function ListCell({ onLayout, style, children }: ViewProps) {
  const view = useRef<View>(null);
  const tell = useLatest(onLayout);

  useEffect(() => {
    const cell = view.current as unknown as HTMLElement;
    const observer = new ResizeObserver(() => {
      if (!cell.offsetParent) return; // on a hidden screen
      const layout = { x: cell.offsetLeft, y: cell.offsetTop, width: cell.offsetWidth, height: cell.offsetHeight };
      tell.current?.({ nativeEvent: { layout } } as LayoutChangeEvent);
    });
    observer.observe(cell);
    observer.observe(cell.parentElement!);
    return () => observer.disconnect();
  }, [tell]);

  return (
    <View ref={view} style={style}>
      {children}
    </View>
  );
}
