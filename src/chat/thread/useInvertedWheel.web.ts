import { type RefObject, useEffect } from 'react';
import type { FlatList } from 'react-native';

/**
 * In a browser, the mouse wheel scrolls an inverted list only as far as its rows reached when first measured. If rows
 * have grown since, for example by a link preview, the oldest messages can't be reached. So this hook scrolls the list.
 */
export function useInvertedWheel<Row>(list: RefObject<FlatList<Row> | null>, isDrawn: boolean) {
  useEffect(() => {
    const node = list.current?.getScrollableNode() as unknown as HTMLElement | undefined;
    if (!isDrawn || !node) return;
    const scroll = (event: WheelEvent) => {
      event.stopImmediatePropagation();
      event.preventDefault();
      node.scrollTop -= event.deltaY;
    };
    node.addEventListener('wheel', scroll, { capture: true });
    return () => node.removeEventListener('wheel', scroll, { capture: true });
  }, [list, isDrawn]);
}
