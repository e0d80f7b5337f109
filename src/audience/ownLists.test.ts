import { session } from '@/core/session/session';
import { dev, withLocalBackEnd } from '../../tests/localBackEnd';
import { block, loadAudience, unblock } from './relations';

withLocalBackEnd();

const BEN = 2;
const isBlocked = async () =>
  (await loadAudience(session.state().user.user_id)).blocked.some(({ user_id }) => user_id === BEN);

it('blocks and unblocks, however often either is asked for', async () => {
  await Promise.all([block(BEN), block(BEN)]);
  expect(await isBlocked()).toBe(true);
  await Promise.all([unblock(BEN), unblock(BEN)]);
  expect(await isBlocked()).toBe(false);
});

it('does not undo a block whose answer was lost', async () => {
  await dev('rule', { method: 'POST', path: 'api/profile/blocked', lose: true });
  await expect(block(BEN)).rejects.toThrow();
  await block(BEN);
  expect(await isBlocked()).toBe(true);
});
