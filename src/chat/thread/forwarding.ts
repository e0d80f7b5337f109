import { createStore } from 'zustand/vanilla';
import { isLocalId } from '../messages/outgoingMessage';

export type Forwarding = ReturnType<typeof createForwarding>;

/** The messages that are chosen to be forwarded, in the order of their choice. Null: none are being chosen. */
export function createForwarding() {
  const store = createStore<number[] | null>(() => null);
  return {
    store,
    /** What the back end doesn't have can't be forwarded. */
    toggle(id: number) {
      if (isLocalId(id)) return;
      const chosen = store.getState() ?? [];
      store.setState(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id], true);
    },
    end: () => store.setState(null, true),
  };
}
