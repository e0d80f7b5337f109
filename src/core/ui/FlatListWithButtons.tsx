import { FlatList, type FlatListProps, type ListRenderItem, View } from 'react-native';
import { useWithRemovedRows } from './removedRows';
import { withErrorBoundary } from './ErrorBoundary';
import { useRowTapGuard } from './useAccidentalTapGuard';

type Props<Row> = Omit<FlatListProps<Row>, 'data' | 'keyExtractor' | 'renderItem'> & {
  rows: Row[];
  idOf: (row: Row) => number;
  /** Define it outside the component. Hide the buttons of a row with `RowButtons` if `isRemoved(row)`. */
  renderItem: ListRenderItem<Row>;
};

/**
 * A list whose rows have buttons that remove them. A removed row keeps its place until the user has stopped pressing,
 * and taps are ignored for half a second when the others move.
 */
export function FlatListWithButtons<Row extends object>({ rows, idOf, renderItem, ...list }: Props<Row>) {
  const shown = useWithRemovedRows(rows, idOf);
  const tapGuard = useRowTapGuard(shown.map(idOf));
  if (shown.length === 0 && !list.ListEmptyComponent) return null;
  return (
    <View {...tapGuard}>
      <FlatList
        data={shown}
        renderItem={withErrorBoundary(renderItem)} // memoised by React Compiler
        keyExtractor={(row) => String(idOf(row))}
        keyboardShouldPersistTaps="handled"
        {...list}
      />
    </View>
  );
}
