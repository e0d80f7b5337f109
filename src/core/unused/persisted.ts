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

/**
 * A store of twelve slices with one `dispatch`. Its storage entry is that of `core/store/persisted.ts`, so use only one
 * of the two stores.
 */
export function createPersistedStore() {
  const saved = createSavedStore(eachSlice((name) => slices[name].initial));
  return {
    ...saved,
    /** Passes the action to all slices. */
    dispatch(action: PersistedAction) {
      const before = saved.state();
      const after = eachSlice((name) =>
        applyAction<object>(slices[name].reducers as ReducersOf<object>, before[name], action),
      );
      if (names.some((name) => after[name] !== before[name])) saved.store.setState(after);
    },
  };
}

export const persisted = createPersistedStore();

export function useSlice<Name extends SliceName>(name: Name): PersistedState[Name] {
  return useStore(persisted.store, (state) => state[name]);
}
