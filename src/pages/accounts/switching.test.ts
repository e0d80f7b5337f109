import { upload } from '@/core/api/upload';
import { savedAccounts } from '@/core/session/savedAccounts';
import { session } from '@/core/session/session';
import { showAlert } from '@/platform/dialogs';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { wait } from '../../../tests/time';
import { addByPassword } from './adding';
import { switchToSavedAccount } from './switching';
import { unsentWarning } from './unsentWarning';

jest.mock('@/platform/dialogs');
const mockSecrets = new Map<string, string>();
jest.mock('@/platform/secureStore', () => ({
  secureStore: {
    get: async (key: string) => mockSecrets.get(key) ?? null,
    set: async (key: string, value: string) => void mockSecrets.set(key, value),
    delete: async (key: string) => void mockSecrets.delete(key),
  },
}));
withLocalBackEnd();

const waitUntil = async (condition: () => unknown) => {
  for (let tries = 0; !condition() && tries < 200; tries++) await wait(20);
};

test.each([
  { token: 'has expired', rule: { status: 401, body: {} }, alert: 'La session de Awa Koné a pris fin', isKept: false },
  { token: 'cannot be checked', rule: { drop: true }, alert: 'Aucune connexion internet', isKept: true },
  { token: 'is missing', rule: 'missing', alert: 'La session de Awa Koné a pris fin', isKept: false },
  { token: 'is valid', rule: undefined, alert: undefined, isKept: true },
])('the user switches to an account whose token $token', async ({ rule, alert, isKept }) => {
  jest.mocked(showAlert).mockClear();
  const credentials = { user_email: 'ben@vokari.example', user_password: 'vokari-local' };
  await addByPassword(credentials, new AbortController().signal);
  const { access_token, user } = session.state();
  const entry = { user: { ...user, user_id: 2 }, owner: user.user_id };
  expect(savedAccounts.has(entry)).toBe(true);

  if (rule === 'missing') mockSecrets.delete('account_token_2');
  if (typeof rule === 'object') await dev('rule', { method: 'GET', path: 'api/get-user', ...rule });
  switchToSavedAccount(entry);
  await waitUntil(
    () => jest.mocked(showAlert).mock.lastCall ?? session.state().access_token === mockSecrets.get('account_token_2'),
  );
  expect(jest.mocked(showAlert).mock.lastCall?.[0]).toBe(alert);
  expect(session.state().access_token === access_token).toBe(alert !== undefined);
  expect(savedAccounts.has(entry)).toBe(isKept);
});

test('the warning appears only while an upload runs that is not stored', async () => {
  await dev('rule', { method: 'POST', path: 'api/verification_demands', times: 2, delay: 300 });
  const send = (isUnstored: boolean) =>
    upload('api/verification_demands', new FormData(), { isUnstored }).catch(() => {});
  const stored = send(false);
  expect(unsentWarning()).toBe('');
  const lost = send(true);
  expect(unsentWarning()).toContain('sera perdu');
  await Promise.all([stored, lost]);
  expect(unsentWarning()).toBe('');
});
