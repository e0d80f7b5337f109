import type { ApiFailure } from '../api/ApiFailure';
import { call } from '../api/call';
import type { User } from '../records/profile';
import type { PendingPayment } from '../records/wallet';
import { storage } from '../storage/storage';
import { restoreUnfinished } from './accountStorage';
import { refreshUser } from './refreshUser';
import { session } from './session';

it('keeps the newest user when an older answer arrives later', async () => {
  const answers: ((user_id: number) => void)[] = [];
  globalThis.fetch = (() =>
    new Promise((resolve) => {
      const text = (user_id: number) => JSON.stringify({ success: true, user: { user_id } });
      answers.push((user_id) => resolve({ status: 200, text: async () => text(user_id) } as Response));
    })) as typeof fetch;
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });

  const refreshes = [refreshUser(), refreshUser()];
  answers[1]!(2);
  await refreshes[1];
  answers[0]!(1);
  await refreshes[0];
  expect(session.state().user.user_id).toBe(2);
});

test.each([
  [200, 'status', 'token'],
  [500, 'status', 'token'],
  [401, 'aborted', ''],
])('a call that gets a 401 while get-user answers %i fails as "%s"', async (status, kind, token) => {
  const requested: string[] = [];
  globalThis.fetch = (async (address: string) => {
    requested.push(address.split('/').at(-1)!);
    const text = JSON.stringify({ success: true, user: { user_id: 1 } });
    return { status: address.endsWith('get-user') ? status : 401, text: async () => text };
  }) as unknown as typeof fetch;
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  storage.user.set({ user_id: 1 } as User);
  storage.lastMtnTransaction.set({ step: 'chargeRequested' } as PendingPayment);

  const calls = [call('api/a'), call('api/b')].map((request) => request.catch((failure: ApiFailure) => failure.kind));
  expect(await Promise.all(calls)).toEqual([kind, kind]);
  expect(requested).toEqual(['a', 'b', 'get-user']);
  expect(session.state().access_token).toBe(token);
  if (!token) restoreUnfinished(1);
  expect(storage.lastMtnTransaction.get()).toEqual({ step: 'chargeRequested' });
});
