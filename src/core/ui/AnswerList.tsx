import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { PagedList, uniqueRows } from './PagedList';
import { useAccidentalTapGuard } from './useAccidentalTapGuard';

/** So far from its top a list may be, and still be at it. */
export const TOP = 10;

/** Less than any row; what is measured anew may differ by a little. */
const MOVED = 10;

/**
 * A `PagedList` of what is answered in place. When a row comes on top, one that is dealt with goes or a search finds
 * others, another one lies under the finger, and takes no press for a moment. A list that holds its place further down,
 * by `maintainVisibleContentPosition`, is not moved there by what comes.
 */
export function AnswerList<Row>(props: ComponentProps<typeof PagedList<Row>>) {
  const { query, idOf, maintainVisibleContentPosition } = props;
  const view = useRef({ top: 0, bottom: 0 });
  const height = useRef(0);
  /** Until it is measured: the last change was one at the end. */
  const hasNewEnd = useRef(false);
  const { move, hasOthers, blockTap } = useAccidentalTapGuard();

  const ids = uniqueRows(query.data?.pages ?? [], idOf).map(idOf);
  const end = `${ids.at(-1)} ${query.isFetchingNextPage}`;
  const earlier = useRef({ count: ids.length, end });
  useLayoutEffect(() => {
    const before = earlier.current;
    const isAnother = hasOthers(ids);
    earlier.current = { count: ids.length, end };
    if (isAnother && (!maintainVisibleContentPosition || view.current.top <= TOP)) {
      hasNewEnd.current = false;
      move();
    } else if (end !== before.end) hasNewEnd.current = true;
    else if (ids.length !== before.count) hasNewEnd.current = false;
  });

  const measure = (_width: number, now: number) => {
    // Above what has changed at the end, such as a spinner that goes, nothing moves, unless the view ended there too.
    const { top, bottom } = view.current;
    const hasMoved = !hasNewEnd.current || (top > TOP && now < bottom + MOVED);
    if (now < height.current - MOVED && hasMoved) move();
    height.current = now;
    hasNewEnd.current = false;
  };

  return (
    <View style={styles.list} onStartShouldSetResponderCapture={blockTap}>
      <PagedList
        {...props}
        contentContainerStyle={ids.length > 0 && styles.rows}
        onScroll={({ nativeEvent: { contentOffset, layoutMeasurement } }) => {
          view.current = { top: contentOffset.y, bottom: contentOffset.y + layoutMeasurement.height };
        }}
        scrollEventThrottle={50}
        onContentSizeChange={measure}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  rows: { flexGrow: 0 }, // as high as they are, which tells when one has gone
});
