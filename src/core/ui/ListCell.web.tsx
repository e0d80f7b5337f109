import { useEffect, useRef } from 'react';
import { type LayoutChangeEvent, View, type ViewProps } from 'react-native';
import { useLatest } from './useLatest';

/**
 * In a browser, `onLayout` reports a new size, but not a new position. With outdated positions, a virtualized list
 * detects a gap between its rows and renders all of them. This cell reports both.
 */
export function ListCell({ onLayout, style, children }: ViewProps) {
  const view = useRef<View>(null);
  const latestOnLayout = useLatest(onLayout);

  useEffect(() => {
    const cell = view.current as unknown as HTMLElement;
    const observer = new ResizeObserver(() => {
      if (!cell.offsetParent) return; // the screen is hidden
      const layout = { x: cell.offsetLeft, y: cell.offsetTop, width: cell.offsetWidth, height: cell.offsetHeight };
      latestOnLayout.current?.({ nativeEvent: { layout } } as LayoutChangeEvent);
    });
    observer.observe(cell);
    observer.observe(cell.parentElement!); // its height changes when a row above grows, which moves this cell
    return () => observer.disconnect();
  }, [latestOnLayout]);

  return (
    <View ref={view} style={style}>
      {children}
    </View>
  );
}
