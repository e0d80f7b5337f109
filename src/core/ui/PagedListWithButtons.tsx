import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { PagedList, uniqueRows } from './PagedList';
import { useAccidentalTapGuard } from './useAccidentalTapGuard';

/** A list that is scrolled by less than this counts as being at its top. */
export const TOP_TOLERANCE = 10;

/** Smaller height changes are rounding differences, not removed rows. */
const MIN_HEIGHT_CHANGE = 10;

/**
 * A `PagedList` whose rows have buttons, such as "Accept". When rows move, taps are ignored for half a second, so that
 * the user doesn't hit the wrong row. With `maintainVisibleContentPosition`, new rows move the others only while the
 * list is at its top. If the buttons remove rows, pass the query through `useQueryWithRemovedRows`.
 */
export function PagedListWithButtons<Row>(props: ComponentProps<typeof PagedList<Row>>) {
  const { query, idOf, maintainVisibleContentPosition } = props;
  const visibleArea = useRef({ top: 0, bottom: 0 });
  const contentHeight = useRef(0);
  /** True if only the end of the list has changed since the last layout, such as by a new page. */
  const hasNewEnd = useRef(false);
  const { noteMove, hasReplacedRows, blockTap } = useAccidentalTapGuard();

  const ids = uniqueRows(query.data?.pages ?? [], idOf).map(idOf);
  const end = `${ids.at(-1)} ${query.isFetchingNextPage}`; // the last row and the spinner below it
  const previous = useRef({ count: ids.length, end });
  useLayoutEffect(() => {
    const before = previous.current;
    const isReplaced = hasReplacedRows(ids);
    previous.current = { count: ids.length, end };
    if (isReplaced && (!maintainVisibleContentPosition || visibleArea.current.top <= TOP_TOLERANCE)) {
      hasNewEnd.current = false;
      noteMove();
    } else if (end !== before.end) hasNewEnd.current = true;
    else if (ids.length !== before.count) hasNewEnd.current = false;
  });

  const handleContentHeight = (_width: number, height: number) => {
    const { top, bottom } = visibleArea.current;
    const isShorter = height < contentHeight.current - MIN_HEIGHT_CHANGE;
    const wasAtEnd = top > TOP_TOLERANCE && height < bottom + MIN_HEIGHT_CHANGE;
    // A shorter end, such as a removed spinner, moves no rows, unless the list was scrolled to its end.
    if (isShorter && (!hasNewEnd.current || wasAtEnd)) noteMove();
    contentHeight.current = height;
    hasNewEnd.current = false;
  };

  return (
    <View style={styles.list} onStartShouldSetResponderCapture={blockTap}>
      <PagedList
        {...props}
        contentContainerStyle={ids.length > 0 && styles.rows}
        onScroll={({ nativeEvent: { contentOffset, layoutMeasurement } }) => {
          visibleArea.current = { top: contentOffset.y, bottom: contentOffset.y + layoutMeasurement.height };
        }}
        scrollEventThrottle={50}
        onContentSizeChange={handleContentHeight}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  rows: { flexGrow: 0 }, // not stretched, so that the height shrinks when a row is removed
});
