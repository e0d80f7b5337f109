import type { Conversation } from '../records/chat';
import type { OpinionRecord } from '../records/opinions';
import { appStore, resetAppStore } from './appStore';
import { feedActions } from './feedActions';
import { persisted, type PersistedAction, type PersistedState } from './persisted';

const opinion = (sond_id: number, more: Partial<OpinionRecord> = {}) => ({ sond_id, ...more }) as OpinionRecord;
const partner = (user_id: number, more: Partial<Conversation> = {}) => ({ user_id, ...more }) as Conversation;
const ids = (rows: { sond_id?: number; user_id?: number }[]) => rows.map((row) => row.sond_id ?? row.user_id);

const { dispatch } = persisted;
beforeEach(() => persisted.reset());

type Case = [title: string, actions: PersistedAction[], read: (state: PersistedState) => unknown, expected: unknown];
const list = [opinion(5), opinion(9), opinion(7)];

test.each<Case>([
  ['Recent sorts', [{ type: 'REFRESH_RECENT_DATA', payload: list }], (s) => ids(s.ReducerRecent.data), [9, 7, 5]],
  [
    'Random keeps the order',
    [{ type: 'REFRESH_RANDOM_DATA', payload: list }],
    (s) => ids(s.ReducerRandom.data),
    [5, 9, 7],
  ],
  [
    'adding omits opinions that are already in the list',
    [
      { type: 'REFRESH_HOME_OPINIONS', payload: list },
      { type: 'ADD_HOME_OPINIONS', payload: [opinion(9), opinion(8)] },
    ],
    (s) => ids(s.ReducerHome.opinions),
    [9, 8, 7, 5],
  ],
  [
    'CLEAR_HOME_DATA empties both lists',
    [{ type: 'REFRESH_HOME_OPINIONS', payload: list }, { type: 'CLEAR_HOME_DATA' }],
    (s) => s.ReducerHome.opinions,
    [],
  ],
  [
    'CLEAR_RECENT_DATA keeps the visible opinions',
    [{ type: 'REFRESH_RECENT_OPINIONS', payload: list }, { type: 'CLEAR_RECENT_DATA' }],
    (s) => ids(s.ReducerRecent.opinions),
    [9, 7, 5],
  ],
  [
    'a vote counts once in each list',
    [
      { type: 'REFRESH_AGORA_DATA', payload: [opinion(5, { votes_count: 2 })] },
      { type: 'UPDATE_VOTE_AGORA_DATA', payload: 5 },
      { type: 'UPDATE_VOTE_AGORA_OPINION', payload: 5 },
    ],
    (s) => s.ReducerAgora.data,
    [{ sond_id: 5, votes_count: 3, get_user_vote: [{ vote_opinion: '5' }] }],
  ],
  [
    'CLEAR_ALL empties the feeds and the messages, and nothing else',
    [
      { type: 'REFRESH_VIRAL_DATA', payload: list },
      { type: 'REFRESH_MESSAGES', payload: [{ notif_id: 1 }] },
      { type: 'REFRESH_PEOPLE_MATCH', payload: [partner(1)] },
      { type: 'CLEAR_ALL' },
    ],
    (s) => [s.ReducerViral.data, s.ReducerMessage.data, ids(s.ReducerPeopleMatch.peoples)],
    [[], [], [1]],
  ],
  [
    'a cleared conversation list keeps hasMore',
    [
      { type: 'REFRESH_CONVERSATIONS', payload: { data: [partner(1)], page: 2, hasMore: false } },
      { type: 'CLEAR_CONVERSATIONS' },
    ],
    (s) => s.ReducerOneToOne,
    { conversations: [], page: 1, hasMore: false },
  ],
  [
    'the next page may repeat a conversation, and deleting it removes all copies',
    [
      { type: 'REFRESH_CONVERSATIONS', payload: { data: [partner(1), partner(2)], page: 2, hasMore: true } },
      { type: 'ADD_CONVERSATION', payload: { data: [partner(1)], page: 3, hasMore: true } },
      { type: 'NEW_CONVERSATION', payload: partner(1) },
      { type: 'DELETE_CONVERSATION', payload: { user_id: 1 } },
    ],
    (s) => ids(s.ReducerOneToOne.conversations),
    [2],
  ],
  [
    'FETCH_MORE_PAGES without data adds nothing',
    [{ type: 'FETCH_MORE_PAGES', payload: undefined }],
    (s) => s.ReducerPage.pages,
    [],
  ],
])('%s', (_title, actions, read, expected) => {
  actions.forEach(dispatch);
  expect(read(persisted.state())).toEqual(expected);
});

test('an action that changes nothing returns the same state object', () => {
  const before = persisted.state();
  dispatch({ type: 'UPDATE_CONVERSATION', payload: partner(1) });
  dispatch({ type: 'DELETE_HOME_DATA', payload: opinion(1) });
  dispatch({ type: 'NO_SUCH_ACTION' } as unknown as PersistedAction);
  expect(persisted.state()).toBe(before);
});

test('loading a feed removes closed opinions, but Home keeps sponsored ones', () => {
  const stored = [
    opinion(1, { sond_finished_at: '2000-01-01 10:00:00' }),
    opinion(2, { sond_finished_at: '2000-01-01 10:00:00', sond_sponsored: 1 }),
    opinion(3, { sond_finished_at: '2999-01-01 10:00:00' }),
    opinion(4),
  ];
  for (const feed of ['Home', 'Recent'] as const) {
    feedActions.ADD_OPINIONS(feed, stored);
    feedActions.LOAD_OPINIONS(feed);
  }
  expect(ids(persisted.state().ReducerHome.opinions)).toEqual([3, 2]);
  expect(ids(persisted.state().ReducerRecent.data)).toEqual([3]);
});

test('the app store adds to a counter, and keeps its dispatchers after a reset', () => {
  const { dispatchNotifications } = appStore.getState();
  dispatchNotifications({ type: 'NUMBER_OF_NOTIFICATIONS', payload: 2 });
  dispatchNotifications({ type: 'NUMBER_OF_NOTIFICATIONS', payload: 3 });

  expect(appStore.getState().number_notifications).toBe(5);

  resetAppStore();
  expect(appStore.getState()).toMatchObject({ number_notifications: 0, dispatchNotifications });
});
