import { asyncStore } from '@/platform/asyncStore';
import { wait } from '../../../tests/time';
import type { AccountEntry, PageEntry } from '../records/pages';
import type { User } from '../records/profile';
import { createPersistedStore } from './persisted';

const KEY = 'vokari-store';
const user = { user_id: 7, user_name: 'Ada', user_token: 'device token' } as unknown as User;

beforeEach(() => asyncStore.clear());

test('persists changes without tokens and functions, and restores them', async () => {
  const before = createPersistedStore();
  await before.restore();
  before.dispatch({
    type: 'FETCH_PAGES',
    payload: [{ page: user, access_token: 'secret', user_id: 7 } as unknown as PageEntry],
  });
  before.dispatch({
    type: 'MULTI_ACCOUNT_ADD_PROFILE',
    payload: { user, owner: 1, access_token: 'secret' } as AccountEntry,
  });
  before.dispatch({ type: 'REFRESH_OPINIONS_CALLBACK', payload: () => 'old' });
  expect(before.state().ReducerPage.pages[0]?.access_token).toBe('secret');
  await wait(150);

  const text = await asyncStore.get(KEY);
  expect(text).not.toMatch(/secret|token/);
  const after = createPersistedStore();
  await after.restore();
  expect(after.state().ReducerMultiAccount.accounts).toEqual([{ user: { user_id: 7, user_name: 'Ada' }, owner: 1 }]);
  expect(after.state().ReducerPage.pages).toHaveLength(1);
  expect(after.state().ReducerHome.refresh?.()).toBeNull();
  expect(after.state().ReducerViral.refresh).toBeUndefined();
});

test('merges stored fields into the initial state, and ignores those with a wrong type', async () => {
  await asyncStore.set(
    KEY,
    JSON.stringify({
      ReducerOneToOne: { conversations: [{ user_id: 3 }], hasMore: false, page: 'two' },
      ReducerPage: { pages: [null] },
      ReducerViral: 'old form',
    }),
  );
  const { restore, state } = createPersistedStore();
  await restore();
  expect(state().ReducerOneToOne).toEqual({
    conversations: [{ user_id: 3 }],
    page: 1,
    hasMore: false,
  });
  expect(state().ReducerPage.pages).toEqual([]);
  expect(state().ReducerViral.data).toEqual([]);
});

test('keeps the initial state if the stored entry is unreadable', async () => {
  await asyncStore.set(KEY, '{');
  const { restore, state } = createPersistedStore();
  await restore();
  expect(state().ReducerOneToOne.page).toBe(1);
});
