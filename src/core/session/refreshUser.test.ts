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
  { userStatus: 200, endsSession: false },
  { userStatus: 500, endsSession: false },
  { userStatus: 401, endsSession: true },
])('a 401 ends the session only if get-user answers 401 too, not $userStatus', async ({ userStatus, endsSession }) => {
  const requested: string[] = [];
  globalThis.fetch = (async (address: string) => {
    requested.push(address.split('/').at(-1)!);
    const text = JSON.stringify({ success: true, user: { user_id: 1 } });
    return { status: address.endsWith('get-user') ? userStatus : 401, text: async () => text };
  }) as unknown as typeof fetch;
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  storage.user.set({ user_id: 1 } as User);
  storage.lastMtnTransaction.set({ step: 'chargeRequested' } as PendingPayment);

  const calls = [call('api/a'), call('api/b')].map((request) => request.catch((failure: ApiFailure) => failure.kind));
  expect(await Promise.all(calls)).toEqual(endsSession ? ['aborted', 'aborted'] : ['status', 'status']);
  expect(requested).toEqual(['a', 'b', 'get-user']);
  expect(session.state().access_token).toBe(endsSession ? '' : 'token');
  if (endsSession) restoreUnfinished(1); // the next sign-in of the same user
  expect(storage.lastMtnTransaction.get()).toEqual({ step: 'chargeRequested' });
});
