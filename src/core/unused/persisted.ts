import { useStore } from 'zustand';
import { createSavedStore } from '../store/persisted';
import { type ActionOf, applyAction, type ReducersOf } from './slice';
import { slices } from './slices';

type Slices = typeof slices;
type SliceName = keyof Slices;

export type PersistedState = { [Name in SliceName]: Slices[Name]['initial'] };
export type PersistedAction = { [Name in SliceName]: ActionOf<Slices[Name]['reducers']> }[SliceName];

const names = Object.keys(slices) as SliceName[];

/** Creates a state by calling `make` for each slice. */
const eachSlice = (make: (name: SliceName) => object) =>
  Object.fromEntries(names.map((name) => [name, make(name)])) as PersistedState;

/** A store of twelve slices with one `dispatch`. It is persisted in the same storage entry as the app's other store. */
export function createPersistedStore() {
  const store = createSavedStore(eachSlice((name) => slices[name].initial));
  return {
    ...store,
    /** Passes the action to all slices. */
    dispatch(action: PersistedAction) {
      const before = store.state();
      const after = eachSlice((name) =>
        applyAction<object>(slices[name].reducers as ReducersOf<object>, before[name], action),
      );
      if (names.some((name) => after[name] !== before[name])) store.store.setState(after);
    },
  };
}

export const persisted = createPersistedStore();

export function useSlice<Name extends SliceName>(name: Name): PersistedState[Name] {
  return useStore(persisted.store, (state) => state[name]);
}
