import { refreshUser } from './refreshUser';
import { session } from './session';

it('keeps the newest record when an older answer comes later', async () => {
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
