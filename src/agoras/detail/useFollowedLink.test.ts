import { renderHook } from '@testing-library/react-native';
import { storage } from '@/core/storage/storage';
import { reloadWhole } from './reloadWhole';
import { useFollowedLink } from './useFollowedLink';

jest.mock('./reloadWhole');

it.each([
  ['https://vokari.example/agora/7', true],
  ['https://vokari.example/agora/7?from=push', true],
  ['https://vokari.example/agora/71', false],
  ['https://vokari.example/agora/7/requests', false], // the screen of the requests follows it
  ['https://vokari.example/one-to-one/7', false],
  ['', false],
])('follows "%s" to agora 7: %s, and then forgets it', async (link, isFollowed) => {
  jest.mocked(reloadWhole).mockClear();
  storage.notificationDeeplink.set(link);
  await renderHook(() => useFollowedLink(7));
  expect(reloadWhole).toHaveBeenCalledTimes(isFollowed ? 1 : 0);
  expect(storage.notificationDeeplink.get()).toBe(isFollowed ? '' : link);
});
