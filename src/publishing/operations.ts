import { createStore, type StoreApi } from 'zustand/vanilla';

/** `checking`: the item isn't sent any more, but the server is searched for it. */
export type Phase = 'compressing' | 'publishing' | 'updating' | 'sharing' | 'checking';

/** An item that is being sent, for the progress strip. */
export type Operation = {
  id: string;
  queue: string;
  caption: string;
  phase: Phase;
  percent: number;
  /** Waiting for the next retry, or cancelled: not shown. */
  isPaused: boolean;
  cancel: () => void;
};

export const createOperations = () => createStore<Operation[]>(() => []);

/** The latest operation that is not paused. */
export const currentOperation = (operations: Operation[]) => operations.filter(({ isPaused }) => !isPaused).at(-1);

/** Adds an operation. Its id isn't unique: after a new sign-in, the run of the earlier session may still be ending. */
export function addOperation(operations: StoreApi<Operation[]>, added: Operation) {
  let current = added;
  operations.setState((all) => [...all, added], true);
  return {
    update(changes: Partial<Operation>) {
      const changed = { ...current, ...changes };
      operations.setState((all) => all.map((operation) => (operation === current ? changed : operation)), true);
      current = changed;
    },
    remove: () => operations.setState((all) => all.filter((operation) => operation !== current), true),
  };
}
