import { session } from '@/core/session/session';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { changeLastSeenStatus } from './LastSeenMenu';

withLocalBackEnd();

test('a saved setting is no failure, even if the user can’t be reloaded afterwards', async () => {
  await dev('rule', { method: 'GET', path: 'api/get-user', status: 500 });
  await changeLastSeenStatus(false);
  expect(session.state().user.user_show_last_seen).toBeTruthy(); // still the old value, so the user may tap again
  await changeLastSeenStatus(false);
  expect(session.state().user.user_show_last_seen).toBeFalsy();
});
