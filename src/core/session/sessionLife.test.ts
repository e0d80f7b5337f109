import { changeLanguage } from '@/i18n/i18n';
import { asyncStore } from '@/platform/asyncStore';
import { asideStore, keyValueStore } from '@/platform/keyValueStore';
import { secureStore } from '@/platform/secureStore';
import { wait } from '../../../tests/time';
import { queryClient } from '../cache/queryClient';
import type { Conversation } from '../records/chat';
import type { AccountEntry, OwnerSession } from '../records/pages';
import type { User } from '../records/profile';
import { storage } from '../storage/storage';
import { appStore } from '../store/appStore';
import { persisted } from '../store/persisted';
import { discardUnfinished, storeFor } from './accountStorage';
import { keptAccounts } from './keptAccounts';
import { refreshUser } from './refreshUser';
import { session } from './session';
import { onSessionEnded, refuseSession, restoreSession, signIn, signOut, switchAccount } from './sessionLife';

const mockSecrets = new Map<string, string>();
jest.mock('@/platform/secureStore', () => ({
  secureStore: {
    get: jest.fn(),
    set: jest.fn(),
    delete: jest.fn(async (key: string) => void mockSecrets.delete(key)),
  },
}));
const write = jest.mocked(secureStore.set);
const keep = async (key: string, value: string) => void mockSecrets.set(key, value);
const read = async (key: string) => mockSecrets.get(key) ?? null;

const ada = { user_id: 1, user_name: 'Ada', user_token: 'device' } as unknown as User;
const owner: OwnerSession = { user: ada, access_token: 'a', isConnectingMutliAccount: false, page_id: 9 };
const refused = () => Promise.reject(new Error('locked'));

jest.useFakeTimers();

/** Lets the time pass that the work takes. */
async function done<Result>(work: Promise<Result>): Promise<Result> {
  let isRunning = true;
  const end = () => (isRunning = false);
  work.then(end, end);
  while (isRunning) await jest.advanceTimersByTimeAsync(10);
  return work;
}

/** The back end says who has signed in. */
async function tellUser(user_id: number) {
  const answer = JSON.stringify({ success: true, user: { user_id } });
  globalThis.fetch = async () => ({ status: 200, text: async () => answer }) as Response;
  await refreshUser();
}

/** Ada is signed in, has used the app, and keeps the account of Ben (2). */
beforeEach(async () => {
  write.mockImplementation(keep);
  jest.mocked(secureStore.get).mockImplementation(read);
  await done(signOut());
  mockSecrets.clear();
  storage.isFirstStart.set(null);
  await signIn('a');
  session.dispatch({ type: 'UPDATE_PROFILE', payload: ada });
  persisted.part('ReducerMultiAccount').set({ accounts: [] });
  await keptAccounts.add({ user: { user_id: 2 }, owner: 1, access_token: 'b' } as unknown as AccountEntry);
  persisted.part('ReducerOneToOne').set({ conversations: [{ user_id: 3 } as Conversation], page: 2 });
  appStore.setState({ one_to_one_messages: 3 });
  queryClient.setQueryData(['stories'], [ada]);
  write.mockClear();
});

test.each([
  ['a sign-out', signOut],
  ['a refused token', refuseSession],
  ['a switch of accounts', () => switchAccount('b')],
  ['a sign-in as a page', () => switchAccount('page', owner)],
])('%s leaves nothing of the account but the list of kept ones', async (_what, end) => {
  const request = session.signal();
  expect(storage.user.get()).toMatchObject({ user_id: 1, user_name: 'Ada' });
  await done(end());

  expect(request.aborted).toBe(true);
  expect(session.signal().aborted).toBe(false);
  expect(storage.user.get()).toBeUndefined();
  expect(queryClient.getQueryData(['stories'])).toBeUndefined();
  expect(appStore.getState().one_to_one_messages).toBe(0);
  expect(persisted.state().ReducerOneToOne.conversations).toEqual([]);

  const kept = [{ user: { user_id: 2 }, owner: 1 }];
  expect(persisted.state().ReducerMultiAccount.accounts).toEqual(kept);
  const stored = await asyncStore.get('vokari-store');
  expect(JSON.parse(stored ?? '')).toMatchObject({ ReducerMultiAccount: { accounts: kept } });
  expect(stored).not.toMatch(/"user_id":3|token/);
  expect(mockSecrets.get('account_token_2')).toBe('b');
});

test('what is not sent or credited yet is out of sight until its account is back', async () => {
  const messages = storage.chatPendingMessages(1, 3);
  const draft = storage.opinionDraft('tab');
  const unfinished = () => [messages.get(), storage.lastMtnTransaction.get(), draft.get()];
  const left = [[{ _id: 5 }], { step: 'paid' }, { sond_caption: 'half a thought' }] as const;
  messages.set(left[0] as never);
  storage.lastMtnTransaction.set(left[1] as never);
  draft.set(left[2] as never);

  for (const [user_id, seen] of [
    [2, [undefined, undefined, undefined]],
    [1, left],
  ] as const) {
    await done(switchAccount(`token of ${user_id}`));
    await tellUser(user_id);
    expect(unfinished()).toEqual(seen);
  }
});

test('of a deleted account nothing is laid aside, also not the answer to a payment', async () => {
  storage.cacheSondCaption.set('half a thought');
  storage.lastKessamoTransaction.set({ step: 'asked' } as never);
  discardUnfinished(1);
  await done(signOut());
  storeFor(1, storage.lastKessamoTransaction, { step: 'paid' } as never);
  expect([asideStore.keys(), storage.cacheSondCaption.get()]).toEqual([[], undefined]);
});

test('the language and the chosen theme are still stored after a switch of accounts', async () => {
  changeLanguage('en');
  storage.appTheme.set('dark');
  await done(switchAccount('b'));
  expect([storage.userLangSession.get(), storage.appTheme.get()]).toEqual(['en', 'dark']);
  changeLanguage('fr');
});

test('what the old account leaves behind late is gone before the next one begins', async () => {
  await done(signOut());
  queryClient.setQueryData(['stories'], [ada]);
  storage.cacheSondCaption.set('draft of Ada');
  storage.userLangSession.set('en');
  persisted.part('ReducerAgoraMember').set({ number_member: 4 });
  await signIn('b');
  expect([storage.cacheSondCaption.get(), storage.userLangSession.get()]).toEqual([undefined, 'en']);
  expect(queryClient.getQueryData(['stories'])).toBeUndefined();
  expect(persisted.state().ReducerAgoraMember.number_member).toBe(0);
  expect(session.state()).toMatchObject({ access_token: 'b', user: { user_id: 0 } });
});

test.each([
  ['a quick sign-out', 0, 1000],
  ['a slow sign-out', 1500, 1500],
])('after %s a switch writes the new token last, and never before 1000 ms', async (_what, slowness, earliest) => {
  const steps: string[] = [];
  const began = Date.now();
  jest.mocked(secureStore.delete).mockImplementationOnce(async (key) => {
    await wait(slowness);
    steps.push(`no ${key}`);
  });
  write.mockImplementation(async (key, value) => {
    steps.push(`${key}=${value}`);
    expect(Date.now() - began).toBeGreaterThanOrEqual(earliest);
  });
  const stop = session.subscribe(({ access_token, isConnectingMutliAccount }) => {
    steps.push(`${access_token || 'nobody'}${isConnectingMutliAccount ? ', switching' : ''}`);
  });
  const twice = [switchAccount('b'), switchAccount('b')];
  await done(Promise.all(twice));
  stop();
  expect(steps).toEqual(['a, switching', 'nobody, switching', 'no token', 'token=b', 'b, switching', 'b']);
});

test('a token that a full phone keeps goes once the storage is empty, or the user hears of it', async () => {
  const remove = jest.mocked(secureStore.delete).mockImplementationOnce(refused);
  await done(signOut());
  expect(mockSecrets.has('token')).toBe(false);
  await signIn('b');
  remove.mockImplementationOnce(refused).mockImplementationOnce(refused).mockImplementationOnce(refused);
  await expect(done(signOut())).rejects.toThrow('locked');
});

test.each([
  ['a sign-out', signOut],
  ['a switch, from where the page may be entered by its own sign-in', () => switchAccount('b')],
])('the way back from a page ends with %s', async (_what, end) => {
  await done(Promise.all([switchAccount('page', owner), switchAccount('second tap', { ...owner, page_id: 10 })]));
  expect([JSON.parse(mockSecrets.get('owner')!), session.state().access_token]).toEqual([owner, 'page']);
  await done(end());
  expect(mockSecrets.has('owner')).toBe(false);
});

const start = () => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: '' });
  return restoreSession();
};

test('a token that cannot be read is asked for again, and nothing is lost meanwhile', async () => {
  storage.cacheSondCaption.set('half a thought');
  const before = new Map(mockSecrets);
  jest.mocked(secureStore.get).mockImplementationOnce(refused);
  await expect(start()).rejects.toThrow('locked');
  expect([session.state().isLocked, mockSecrets, storage.cacheSondCaption.get()]).toEqual([
    true,
    before,
    'half a thought',
  ]);
  await restoreSession();
  expect(session.state()).toMatchObject({ access_token: 'a', isLocked: false, user: { user_id: 1 } });
});

test('whoever gives up waiting for the token is signed out, and finds what was unfinished after the next sign-in', async () => {
  storage.cacheSondCaption.set('half a thought');
  jest.mocked(secureStore.get).mockImplementation(refused);
  await expect(start()).rejects.toThrow('locked');
  let answer = (_token: string) => {};
  jest.mocked(secureStore.get).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const lastTry = restoreSession();
  const ended = jest.fn(() => keyValueStore.text('user'));
  const stop = onSessionEnded(ended);
  await done(signOut());
  stop();
  expect(ended).toHaveReturnedWith(undefined);
  answer('a');
  await lastTry;
  jest.mocked(secureStore.get).mockImplementation(read);
  expect(session.state()).toMatchObject({ access_token: '', isLocked: false });
  expect([mockSecrets.get('token'), storage.cacheSondCaption.get()]).toEqual([undefined, undefined]);

  await signIn('a');
  await tellUser(1);
  expect(storage.cacheSondCaption.get()).toBe('half a thought');
});

test('the first start after an installation finds no secret of an earlier one', async () => {
  storage.isFirstStart.set(true);
  await start();
  expect([mockSecrets.size, session.state().access_token]).toEqual([0, '']);
  await signIn('b');
  await start();
  expect(session.state().access_token).toBe('b');
});

test.each([{}, 'x', { user_id: '1' }])('a stored %j is not taken for the user', async (stored) => {
  session.dispatch({ type: 'SIGN_OUT' });
  storage.user.set(stored as unknown as User);
  await restoreSession();
  expect(session.state()).toMatchObject({ access_token: 'a', user: { user_id: 0 } });
});
