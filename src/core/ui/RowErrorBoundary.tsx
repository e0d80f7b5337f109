import { Component, type ReactNode } from 'react';
import type { ListRenderItem, ListRenderItemInfo } from 'react-native';

type Props = { record: unknown; children: ReactNode };
type State = { didCatch: boolean };

/** Hides a row that throws while it renders, until its record changes. The rest of the screen stays. */
export class RowErrorBoundary extends Component<Props, State> {
  override state = { didCatch: false };

  static getDerivedStateFromError = () => ({ didCatch: true });

  override componentDidUpdate({ record }: Props, { didCatch }: State) {
    if (didCatch && this.state.didCatch && record !== this.props.record) this.setState({ didCatch: false });
  }

  override render = () => (this.state.didCatch ? null : this.props.children);
}

/** Calls `renderItem` inside the boundary, since `renderItem` itself may throw. */
function RowContent<Row>({ renderItem, info }: { renderItem: ListRenderItem<Row>; info: ListRenderItemInfo<Row> }) {
  return renderItem(info);
}

/**
 * Wraps each row of a list in an error boundary. `PagedList` does this automatically.
 *
 *     const renderItem = withErrorBoundary<GiftType>(({ item }) => <Gift gift={item} />);
 */
export function withErrorBoundary<Row>(renderItem: ListRenderItem<Row>): ListRenderItem<Row> {
  return function renderGuardedRow(info) {
    return (
      <RowErrorBoundary record={info.item}>
        <RowContent renderItem={renderItem} info={info} />
      </RowErrorBoundary>
    );
  };
}
