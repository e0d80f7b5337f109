import { Component, type ReactNode } from 'react';
import type { ListRenderItem, ListRenderItemInfo } from 'react-native';

type Props = {
  /** After an error, the children are rendered again when this changes. */
  resetKey?: unknown;
  /** Shown after an error. `retry` renders the children again. By default nothing is shown. */
  fallback?: (retry: () => void) => ReactNode;
  onError?: () => void;
  children: ReactNode;
};
type State = { didCatch: boolean };

/** Replaces children that throw while they render. The rest of the screen stays. */
export class ErrorBoundary extends Component<Props, State> {
  override state = { didCatch: false };

  static getDerivedStateFromError = () => ({ didCatch: true });

  retry = () => this.setState({ didCatch: false });

  override componentDidCatch() {
    this.props.onError?.();
  }

  override componentDidUpdate(before: Props, { didCatch: wasFallbackShown }: State) {
    // If the children have just thrown with the new key, a retry would throw again.
    const isFallbackShown = this.state.didCatch;
    if (wasFallbackShown && isFallbackShown && before.resetKey !== this.props.resetKey) this.retry();
  }

  override render() {
    const { fallback, children } = this.props;
    return this.state.didCatch ? fallback?.(this.retry) : children;
  }
}

/** Calls `renderItem` inside the boundary, since `renderItem` itself may throw. */
function RowContent<Row>({ renderItem, info }: { renderItem: ListRenderItem<Row>; info: ListRenderItemInfo<Row> }) {
  return renderItem(info);
}

/**
 * Wraps each row of a list in an error boundary. A row that throws is hidden until its record changes. `PagedList` does
 * this automatically.
 *
 *     const renderItem = withErrorBoundary<GiftType>(({ item }) => <Gift gift={item} />);
 */
export function withErrorBoundary<Row>(renderItem: ListRenderItem<Row>): ListRenderItem<Row> {
  return function renderGuardedRow(info) {
    return (
      <ErrorBoundary resetKey={info.item}>
        <RowContent renderItem={renderItem} info={info} />
      </ErrorBoundary>
    );
  };
}
