import { createContext, useReducer } from 'react';
import type { OpinionRecord } from '../records/opinions';
import { opinionRows, withVote } from './opinions';
import { type ActionOf, applyAction, type ReducersOf, named, type Slice, slice } from './slice';

// Opinion lists that the screens of a tab share, in memory only. The feeds don't use them: their data is in the query
// cache.

type List = OpinionRecord[];
type Reload = (() => void) | null;

/** The reducers of one list. `named` replaces the `*` in their names. */
function listReducers<Name extends string>(list: Name) {
  const reducerOf =
    <Payload>(change: (opinions: List, payload: Payload) => List) =>
    (state: Record<Name, List>, payload: Payload) =>
      ({ [list]: change(state[list], payload) }) as Record<Name, List>;
  return {
    'ADD_OPINIONS*': reducerOf((old, more: List) => [...old, ...more]),
    'UPDATE_OPINION*': reducerOf(opinionRows.replace<OpinionRecord>),
    'UPDATE_VOTE*': reducerOf((old, sond_id: number) => opinionRows.change(old, { sond_id }, withVote)),
    'DELETE_OPINION*': reducerOf(opinionRows.remove<OpinionRecord>),
    'UPDATE_OPINION_VIEW_OPINION*': reducerOf(opinionRows.replace<OpinionRecord>),
    'REFRESH_OPINIONS*': reducerOf((_old, opinions: List) => opinions),
    'EMPTY_OPINIONS*': () => ({ [list]: [] as List }) as Record<Name, List>,
  };
}

/** The reducer that stores a callback in a field. */
const storeCallback =
  <Field extends string>(field: Field) =>
  (_state: unknown, reload: Reload) =>
    ({ [field]: reload }) as Record<Field, Reload>;

export const publicLists = slice({
  data: [] as List,
  dataRecent: [] as List,
  dataViral: [] as List,
  dataRandom: [] as List,
  refreshPublicOpinionCallBack: null as Reload,
  refreshPublicOpinionRecentCallBack: null as Reload,
  refreshPublicOpinionViralCallBack: null as Reload,
  refreshPublicOpinionRandomCallBack: null as Reload,
})({
  ...named(listReducers('data'), ''),
  ...named(listReducers('dataRecent'), '_RECENT'),
  ...named(listReducers('dataViral'), '_VIRAL'),
  ...named(listReducers('dataRandom'), '_RANDOM'),
  REFRESH_OPINIONS_CALLBACK: storeCallback('refreshPublicOpinionCallBack'),
  REFRESH_RECENT_OPINIONS_CALLBACK: storeCallback('refreshPublicOpinionRecentCallBack'),
  REFRESH_OPINIONS_VIRAL_CALLBACK: storeCallback('refreshPublicOpinionViralCallBack'),
  REFRESH_OPINIONS_RANDOM_CALLBACK: storeCallback('refreshPublicOpinionRandomCallBack'),
});

export const homeLists = slice({ data: [] as List, dataClips: [] as List, refreshHomeOpinionCallBack: null as Reload })(
  {
    ...named(listReducers('data'), ''),
    UPDATE_OPINION_VIEW_OPINION: ({ data }, part: Partial<OpinionRecord>) => ({
      data: opinionRows.change(data, part, (opinion) => ({ ...opinion, ...part })),
    }),
    REFRESH_OPINIONS_CALLBACK: storeCallback('refreshHomeOpinionCallBack'),
    ADD_CLIPS: ({ dataClips }, more: List) => ({ dataClips: [...dataClips, ...more] }),
    REFRESH_CLIPS: (_state, dataClips: List) => ({ dataClips }),
  },
);

export const contextOf = <State extends object, Reducers extends ReducersOf<State>>({
  initial,
}: Slice<State, Reducers>) => createContext({ state: initial, dispatch: (_action: ActionOf<Reducers>) => {} });

export function useLists<State extends object, Reducers extends ReducersOf<State>>({
  initial,
  reducers,
}: Slice<State, Reducers>) {
  const [state, dispatch] = useReducer(
    (old: State, action: ActionOf<Reducers>) => applyAction(reducers, old, action),
    initial,
  );
  return { state, dispatch };
}
