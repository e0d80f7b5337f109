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
  /** Whether the last change since the layout was only at the end of the list, such as a new page. */
  const onlyEndChanged = useRef(false);
  const { noteMove, hasReplacedRows, blockTap } = useAccidentalTapGuard();

  const ids = uniqueRows(query.data?.pages ?? [], idOf).map(idOf);
  const end = `${ids.at(-1)} ${query.isFetchingNextPage}`; // the last row and the spinner below it
  const previous = useRef({ count: ids.length, end });
  useLayoutEffect(() => {
    const hasNewEnd = end !== previous.current.end;
    const hasNewCount = ids.length !== previous.current.count;
    previous.current = { count: ids.length, end };
    const isPositionKept = maintainVisibleContentPosition && visibleArea.current.top > TOP_TOLERANCE;
    const haveRowsMoved = hasReplacedRows(ids) && !isPositionKept;
    if (haveRowsMoved) noteMove();
    if (haveRowsMoved || hasNewEnd || hasNewCount) onlyEndChanged.current = hasNewEnd && !haveRowsMoved;
  });

  const handleContentHeight = (_width: number, height: number) => {
    const { top, bottom } = visibleArea.current;
    const isShorter = height < contentHeight.current - MIN_HEIGHT_CHANGE;
    // A scrolled list slides down if its rows no longer fill the visible area.
    const slidesDown = top > TOP_TOLERANCE && height < bottom + MIN_HEIGHT_CHANGE;
    // Otherwise a shorter end, such as a removed spinner, moves no rows.
    if (isShorter && (slidesDown || !onlyEndChanged.current)) noteMove();
    contentHeight.current = height;
    onlyEndChanged.current = false;
  };

  return (
    <View style={styles.list} onStartShouldSetResponderCapture={blockTap}>
      <PagedList
        {...props}
        onScroll={({ nativeEvent: { contentOffset, layoutMeasurement } }) => {
          visibleArea.current = { top: contentOffset.y, bottom: contentOffset.y + layoutMeasurement.height };
        }}
        scrollEventThrottle={50}
        onContentSizeChange={handleContentHeight}
      />
    </View>
  );
}

const styles = StyleSheet.create({ list: { flex: 1 } });
