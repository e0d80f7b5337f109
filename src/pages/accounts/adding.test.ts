import { validationErrors } from '@/core/form/rules';
import { savedAccounts } from '@/core/session/savedAccounts';
import { session } from '@/core/session/session';
import { persisted } from '@/core/store/persisted';
import { secureStore } from '@/platform/secureStore';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { addByPassword, addByProvider, credentialRules } from './adding';

const mockSecrets = new Map<string, string>();
jest.mock('@/platform/secureStore', () => ({
  secureStore: {
    get: async (key: string) => mockSecrets.get(key) ?? null,
    set: jest.fn(async (key: string, value: string) => void mockSecrets.set(key, value)),
    delete: async (key: string) => void mockSecrets.delete(key),
  },
}));

withLocalBackEnd();
beforeEach(() => savedAccounts.clear());

const { signal } = new AbortController();
const add = (name: string, user_password = 'vokari-local') =>
  addByPassword({ user_email: `${name}@vokari.example`, user_password }, signal);
const storedAccounts = () => persisted.state().ReducerMultiAccount.accounts;
/** An owner is the account that was signed in when the other one was added. */
const accountsWithOwner = () => storedAccounts().map(({ user, owner }) => `${user.user_username} of ${owner}`);

test.each([
  ['', '', 'profilParam:EnterYourEmail'],
  ['a@b.fr ', '12345678', 'profilParam:EnterAValidEmailAddress'],
  ['a@b.fr', '', 'profilParam:EnterYourPassword'],
  ['a@b.fr', '1234567', 'profilParam:ThePasswordMustContainAtLeast8Characters'],
  ['a@b.fr', '12345678', undefined],
])('the address "%s" with the password "%s" shows the error %s', (user_email, user_password, error) => {
  expect(Object.values(validationErrors({ user_email, user_password }, credentialRules))[0]).toBe(error);
});

test('an account is stored once for each owner, with its latest token, and the session does not change', async () => {
  const before = session.state();
  expect(await add('dan', 'a wrong password')).toBe('wrongCredentials');
  expect(await add('awa')).toBe('alreadyAdded'); // the signed-in account
  expect(await add('dan')).toBe('added');
  expect(session.state()).toBe(before);

  const danId = storedAccounts()[0]!.user.user_id;
  const firstToken = await savedAccounts.getAccountToken(danId);
  expect(await add('dan')).toBe('alreadyAdded');
  expect(await savedAccounts.getAccountToken(danId)).not.toBe(firstToken);

  await signInAs('ben');
  await Promise.all([add('dan'), add('dan')]);
  expect(accountsWithOwner()).toEqual([`dan of ${before.user.user_id}`, `dan of ${session.state().user.user_id}`]);
  // Only the secure storage contains tokens.
  expect(JSON.stringify(storedAccounts())).not.toContain(await savedAccounts.getAccountToken(danId));
});

test('no account is stored if the answer has no token, or if the token cannot be stored', async () => {
  const path = 'api/multi_account/sync_with_email_password';
  await dev('rule', { method: 'POST', path, times: 1, status: 200, body: { user: { user_id: 2 } } });
  await expect(add('ben')).rejects.toMatchObject({ kind: 'incomplete' });
  jest.mocked(secureStore.set).mockRejectedValueOnce(new Error('locked'));
  await expect(add('ben')).rejects.toThrow('locked');
  expect(accountsWithOwner()).toEqual([]);
});

test('two accounts without an e-mail address are different accounts', async () => {
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { ...session.state().user, user_email: '' } });
  const body = { user: { user_id: 77, user_email: '' }, access_token: 't' };
  await dev('rule', { method: 'POST', path: 'api/multi_account/sync_with_social_login', status: 200, body });
  expect(await addByProvider({ user_oauth_provider: 'apple', user_oauth_id: 'x' }, signal)).toBe('added');
});
