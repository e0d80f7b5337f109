import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { lines } from '@/async/inTurn';
import { asyncStore } from '@/platform/asyncStore';
import { isRecord, isRows } from '../storage/stored';
import { unusedSlices } from '../unused/slices';
import { slices as usedSlices } from './persistedSlices';
import { type ActionOf, applyAction, type Changes } from './slice';

const slices = { ...usedSlices, ...unusedSlices };
type Slices = typeof slices;
type SliceName = keyof Slices;

export type PersistedState = { [Name in SliceName]: Slices[Name]['initial'] };
export type PersistedAction = { [Name in SliceName]: ActionOf<Slices[Name]['on']> }[SliceName];

const KEY = 'vokari-store';
const names = Object.keys(slices) as SliceName[];

/** A state with a value made for each slice. */
function eachSlice(make: (name: SliceName) => object) {
  return Object.fromEntries(names.map((name) => [name, make(name)])) as PersistedState;
}

const tokens = new Set(['access_token', 'user_token', 'user_create_token']);

/** This storage lies in the clear: no token goes into it, however deep it lies. JSON leaves functions out by itself. */
const asText = (state: PersistedState) =>
  JSON.stringify(state, (name, value: unknown) => (tokens.has(name) ? undefined : value));

function isOfKind(value: unknown, first: unknown) {
  if (Array.isArray(first)) return isRows(value);
  return first === null || typeof value === typeof first;
}

/** Stored fields lie over the first values. What an older version left in another form counts as absent. */
function fromText(text: string | null): PersistedState {
  const stored: unknown = text ? JSON.parse(text) : null;
  return eachSlice((name) => {
    const first = slices[name].initial;
    const fields = isRecord(stored) && isRecord(stored[name]) ? stored[name] : {};
    const right = Object.entries(first).filter(([field, value]) => field in fields && isOfKind(fields[field], value));
    return { ...first, ...Object.fromEntries(right.map(([field]) => [field, fields[field]])) };
  });
}

/** Twelve slices behind one dispatch, stored as one entry: restored at the start, written anew after changes. */
export function createPersistedStore() {
  const store = createStore(() => eachSlice((name) => slices[name].initial));

  const restored = asyncStore
    .get(KEY)
    .then((text) => store.setState(fromText(text)))
    .catch(() => {}); // unreadable: the app starts with empty slices

  // Reads and writes wait for each other, so that the last state is the one that stays.
  const inTurn = lines();
  void inTurn(KEY, () => restored);
  const write = () => asyncStore.set(KEY, asText(store.getState()));

  let isWaiting = false;
  function writeSoon() {
    if (isWaiting) return;
    isWaiting = true;
    setTimeout(() => {
      isWaiting = false;
      inTurn(KEY, write).catch(() => {}); // the next change writes the whole state again
    }, 100);
  }

  function change(make: (slice: object, name: SliceName) => object) {
    const before = store.getState();
    const after = eachSlice((name) => make(before[name], name));
    if (names.every((name) => after[name] === before[name])) return;
    store.setState(after);
    writeSoon();
  }

  return {
    /** Settles before the first screen is drawn. Never rejects. */
    restored,
    state: store.getState,
    store,

    /** Every action reaches every slice. */
    dispatch: (action: PersistedAction) =>
      change((slice, name) => applyAction<object>(slices[name].on as Changes<object>, slice, action)),

    /** All slices but the kept accounts, back to their first values. */
    empty: () => change((slice, name) => (name === 'ReducerMultiAccount' ? slice : slices[name].initial)),

    /** Leaves nothing of earlier writes, and stores the present state at once. */
    rewrite: () => inTurn(KEY, () => asyncStore.clear().finally(write)),
  };
}

export const persisted = createPersistedStore();

export function useSlice<Name extends SliceName>(name: Name): PersistedState[Name] {
  return useStore(persisted.store, (state) => state[name]);
}
