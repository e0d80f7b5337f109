import { Component, createRef, type RefObject } from 'react';
import { type FlatList, View } from 'react-native';
import type { StoreApi } from 'zustand/vanilla';

type Props = {
  /** Changes when something above the list opens or closes. */
  isPushed: boolean;
  list: RefObject<FlatList | null>;
  offset: StoreApi<number>;
};

/** React Native's types lack it, and so do its views under Jest. */
type Host = { getBoundingClientRect?(): { y: number } };

/**
 * Stands on a list, of which nothing moves while it is read: whatever opens or closes above, the list scrolls by as
 * much in the same frame. A class, since only that is asked before a change is laid out.
 */
export class KeepScrollPosition extends Component<Props> {
  edge = createRef<View>();
  edgeY = () => (this.edge.current as Host | null)?.getBoundingClientRect?.().y ?? 0;

  override shouldComponentUpdate = ({ isPushed }: Props) => isPushed !== this.props.isPushed;

  override getSnapshotBeforeUpdate = () => this.edgeY();

  override componentDidUpdate(_props: Props, _state: unknown, before: number) {
    const { list, offset } = this.props;
    const read = offset.getState();
    if (read > 0) list.current?.scrollToOffset({ offset: read + this.edgeY() - before, animated: false });
  }

  override render = () => <View ref={this.edge} />;
}
