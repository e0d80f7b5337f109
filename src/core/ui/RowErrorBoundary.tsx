import { Component, type ReactNode } from 'react';
import type { ListRenderItem, ListRenderItemInfo } from 'react-native';

type Props = { record: unknown; children: ReactNode };
type State = { didCatch: boolean };

/** Leaves out a row that can't be drawn, until its record has changed. The rest of the screen stays. */
export class RowErrorBoundary extends Component<Props, State> {
  override state = { didCatch: false };

  static getDerivedStateFromError = () => ({ didCatch: true });

  override componentDidUpdate({ record }: Props, { didCatch }: State) {
    if (didCatch && this.state.didCatch && record !== this.props.record) this.setState({ didCatch: false });
  }

  override render = () => (this.state.didCatch ? null : this.props.children);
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
export function withErrorBoundary<Row>(renderItem: ListRenderItem<Row>): ListRenderItem<Row> {
  return function guardRow(info) {
    return (
      <RowErrorBoundary record={info.item}>
        <Drawn renderItem={renderItem} info={info} />
      </RowErrorBoundary>
    );
  };
}
