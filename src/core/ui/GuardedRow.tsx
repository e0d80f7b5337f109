import type { ReactNode } from 'react';
import { ErrorBoundary } from 'react-error-boundary';
import type { ListRenderItem, ListRenderItemInfo } from 'react-native';

/** Leaves out a row that can't be drawn, until its record has changed. The rest of the screen stays. */
export function GuardedRow({ record, children }: { record: unknown; children: ReactNode }) {
  return (
    <ErrorBoundary fallback={null} resetKeys={[record]}>
      {children}
    </ErrorBoundary>
  );
}

/** Calls `renderItem` under the guard: it may read the record too. */
function Drawn<Row>({ renderItem, info }: { renderItem: ListRenderItem<Row>; info: ListRenderItemInfo<Row> }) {
  return renderItem(info);
}

/**
 * Guards each row of a list. `PagedList` does so by itself.
 *
 *     const renderItem = guarded<GiftType>(({ item }) => <Gift gift={item} />);
 */
export function guarded<Row>(renderItem: ListRenderItem<Row>): ListRenderItem<Row> {
  return function guardRow(info) {
    return (
      <GuardedRow record={info.item}>
        <Drawn renderItem={renderItem} info={info} />
      </GuardedRow>
    );
  };
}
