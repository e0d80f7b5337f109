import { createContext, useReducer } from 'react';
import type { OpinionRecord } from '../records/opinions';
import { opinionRows, withVote } from './opinions';
import { type ActionOf, applyAction, type Changes, named, type Slice, slice } from './slice';

// Opinion lists that the screens of a tab share, in memory only. The feeds don't use them: their data is in the query
// cache.

type List = OpinionRecord[];
type Reload = (() => void) | null;

function listChanges<Name extends string>(list: Name) {
  const edit =
    <Payload>(change: (opinions: List, payload: Payload) => List) =>
    (state: Record<Name, List>, payload: Payload) =>
      ({ [list]: change(state[list], payload) }) as Record<Name, List>;
  return {
    'ADD_OPINIONS*': edit((old, more: List) => [...old, ...more]),
    'UPDATE_OPINION*': edit(opinionRows.replace<OpinionRecord>),
    'UPDATE_VOTE*': edit((old, sond_id: number) => opinionRows.change(old, { sond_id }, withVote)),
    'DELETE_OPINION*': edit(opinionRows.remove<OpinionRecord>),
    'UPDATE_OPINION_VIEW_OPINION*': edit(opinionRows.replace<OpinionRecord>),
    'REFRESH_OPINIONS*': edit((_old, opinions: List) => opinions),
    'EMPTY_OPINIONS*': () => ({ [list]: [] as List }) as Record<Name, List>,
  };
}

const keep =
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
  ...named(listChanges('data'), ''),
  ...named(listChanges('dataRecent'), '_RECENT'),
  ...named(listChanges('dataViral'), '_VIRAL'),
  ...named(listChanges('dataRandom'), '_RANDOM'),
  REFRESH_OPINIONS_CALLBACK: keep('refreshPublicOpinionCallBack'),
  REFRESH_RECENT_OPINIONS_CALLBACK: keep('refreshPublicOpinionRecentCallBack'),
  REFRESH_OPINIONS_VIRAL_CALLBACK: keep('refreshPublicOpinionViralCallBack'),
  REFRESH_OPINIONS_RANDOM_CALLBACK: keep('refreshPublicOpinionRandomCallBack'),
});

export const homeLists = slice({ data: [] as List, dataClips: [] as List, refreshHomeOpinionCallBack: null as Reload })(
  {
    ...named(listChanges('data'), ''),
    UPDATE_OPINION_VIEW_OPINION: ({ data }, part: Partial<OpinionRecord>) => ({
      data: opinionRows.change(data, part, (opinion) => ({ ...opinion, ...part })),
    }),
    REFRESH_OPINIONS_CALLBACK: keep('refreshHomeOpinionCallBack'),
    ADD_CLIPS: ({ dataClips }, more: List) => ({ dataClips: [...dataClips, ...more] }),
    REFRESH_CLIPS: (_state, dataClips: List) => ({ dataClips }),
  },
);

export const contextOf = <State extends object, On extends Changes<State>>({ initial }: Slice<State, On>) =>
  createContext({ state: initial, dispatch: (_action: ActionOf<On>) => {} });

export function useLists<State extends object, On extends Changes<State>>({ initial, on }: Slice<State, On>) {
  const [state, dispatch] = useReducer((old: State, action: ActionOf<On>) => applyAction(on, old, action), initial);
  return { state, dispatch };
}
