import { signIn, signOut, switchAccount } from '@/core/session/sessionLife';
import { clearPictureCache } from '@/platform/picture';
import { clearVideoCache } from '@/platform/video';
import { bootstrap } from './bootstrap';

jest.mock('@/platform/picture', () => ({ clearPictureCache: jest.fn() }));
jest.mock('@/platform/video', () => ({ clearVideoCache: jest.fn() }));
jest.mock('@/platform/push', () => ({ showPushesUnless: () => {}, unregisterPush: () => {} }));

it('clears the cached pictures and videos after a sign-out, but not when the user switches accounts', async () => {
  jest.useFakeTimers();
  const finish = async (work: Promise<void>) => {
    await jest.advanceTimersByTimeAsync(2000); // more than the shortest time of an account switch
    await work;
  };
  bootstrap();
  await jest.advanceTimersByTimeAsync(0);
  expect(clearVideoCache).toHaveBeenCalledTimes(1); // a start without a session repeats this part of the sign-out
  jest.mocked(clearVideoCache).mockClear();

  await finish(signIn('a'));
  await finish(switchAccount('b'));
  expect(clearPictureCache).not.toHaveBeenCalled();
  expect(clearVideoCache).not.toHaveBeenCalled();

  await finish(signOut());
  expect(clearPictureCache).toHaveBeenCalledTimes(1);
  expect(clearVideoCache).toHaveBeenCalledTimes(1);
});
