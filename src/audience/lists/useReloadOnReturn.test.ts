import { focusManager, useQuery } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { clearCache } from '@/core/cache/queryClient';
import { openScreen } from '../../../tests/openScreen';
import { useReloadOnReturn } from './useReloadOnReturn';

it.each([
  ['data after a short break', 1, {}, 0],
  ['old data', 10, {}, 1],
  ['an old list of a few pages', 10, { pages: [1, 2, 3] }, 1],
  ['an old list of many pages', 10, { pages: [1, 2, 3, 4] }, 0],
])('on return, %s: after %s min, with %j, %s reloads', async (_what, minutes, data, reloads) => {
  clearCache();
  const load = jest.fn(async () => data);
  const useScreen = () => {
    useQuery({ queryKey: ['people'], queryFn: load });
    useReloadOnReturn([['people']]);
  };
  const { unmount } = await renderHook(useScreen, { wrapper: openScreen() });
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes * 60_000);
  await act(async () => {
    focusManager.setFocused(false);
    focusManager.setFocused(true);
  });
  clock.mockRestore();
  focusManager.setFocused(undefined);
  await unmount();
  expect(load).toHaveBeenCalledTimes(1 + reloads);
});
