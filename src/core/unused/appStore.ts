import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { createCallbackStore, CreateNotificationStore, createOneToOneStore, createSearchStore } from './appSlices';
import { type ActionOf, applyAction, type ReducersOf } from './slice';

/** The fields of all slices. */
const initialState = {
  ...CreateNotificationStore.initial,
  ...createOneToOneStore.initial,
  ...createSearchStore.initial,
  ...createCallbackStore.initial,
};

type Fields = typeof initialState;

function dispatcher<Reducers extends ReducersOf<Fields>>({ reducers }: { reducers: Reducers }) {
  return (action: ActionOf<Reducers>): void => appStore.setState((state) => applyAction(reducers, state, action));
}

/** A store for lists, counters and callbacks. It isn't persisted. */
export const appStore = createStore(() => ({
  ...initialState,
  dispatchNotifications: dispatcher(CreateNotificationStore),
  dispatchOneToOne: dispatcher(createOneToOneStore),
  dispatchSearch: dispatcher(createSearchStore),
  dispatchCallback: dispatcher(createCallbackStore),
}));

type AppState = ReturnType<typeof appStore.getState>;

/**
 * Re-renders when the selected part changes: `useAppStore((state) => state.number_notifications)`. With zustand's
 * `useShallow` around the selector, a new array with the same rows doesn't count as a change.
 */
export const useAppStore = <Part>(select: (state: AppState) => Part): Part => useStore(appStore, select);

export const resetAppStore = () => appStore.setState(initialState);
