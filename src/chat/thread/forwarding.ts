import { createStore } from 'zustand/vanilla';
import { isLocalId } from '../messages/outgoingMessage';

export type Forwarding = ReturnType<typeof createForwarding>;

/** The ids of the messages selected for forwarding, in the order of selection. Null if the user is not selecting. */
export function createForwarding() {
  const store = createStore<number[] | null>(() => null);
  return {
    store,
    /** Ignores messages that are not on the server yet, since those can't be forwarded. */
    toggle(id: number) {
      if (isLocalId(id)) return;
      const chosen = store.getState() ?? [];
      store.setState(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id], true);
    },
    end: () => store.setState(null, true),
  };
}
