import { signIn, signOut, switchAccount } from '@/core/session/sessionLife';
import { clearPictureCache } from '@/platform/picture';
import { clearVideoCache } from '@/platform/video';
import { bootstrap } from './bootstrap';

jest.mock('@/platform/picture', () => ({ clearPictureCache: jest.fn() }));
jest.mock('@/platform/video', () => ({ clearVideoCache: jest.fn() }));
jest.mock('@/platform/push', () => ({ presentPushes: () => {}, unregisterPush: () => {} }));

it('clears the cached pictures and videos after a sign-out, but not when the user switches accounts', async () => {
  jest.useFakeTimers();
  const finish = async (work: Promise<void>) => {
    await jest.advanceTimersByTimeAsync(2000);
    await work;
  };
  bootstrap();
  await finish(signIn('a'));
  expect(clearVideoCache).toHaveBeenCalledTimes(1); // at a start without a session
  await finish(switchAccount('b'));
  expect(clearPictureCache).not.toHaveBeenCalled();
  expect(clearVideoCache).toHaveBeenCalledTimes(1);
  await finish(signOut());
  expect(clearPictureCache).toHaveBeenCalledTimes(1);
  expect(clearVideoCache).toHaveBeenCalledTimes(2);
});
