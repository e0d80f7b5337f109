import { type RefObject, useEffect } from 'react';
import type { FlatList } from 'react-native';

/**
 * In a browser an inverted list lets the wheel go no further than its rows measured at first. Rows that have grown
 * since, as by a link's preview, would put the older messages out of reach.
 */
export function useInvertedWheel<Row>(list: RefObject<FlatList<Row> | null>, isDrawn: boolean) {
  useEffect(() => {
    const node = list.current?.getScrollableNode() as unknown as HTMLElement | undefined;
    if (!isDrawn || !node) return;
    const turn = (event: WheelEvent) => {
      event.stopImmediatePropagation();
      event.preventDefault();
      node.scrollTop -= event.deltaY;
    };
    node.addEventListener('wheel', turn, { capture: true });
    return () => node.removeEventListener('wheel', turn, { capture: true });
  }, [list, isDrawn]);
}
