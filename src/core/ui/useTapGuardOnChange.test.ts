import { renderHook } from '@testing-library/react-native';
import { isTapIgnored } from '../../../tests/isTapIgnored';
import { openScreen } from '../../../tests/openScreen';
import { useTapGuardOnChange } from './useTapGuardOnChange';

it('ignores no taps on a screen that covers the changed one', async () => {
  jest.spyOn(performance, 'now').mockReturnValue(0); // a busy computer may render for longer than taps are ignored
  const isFocused = jest.fn(() => false);
  const wrapper = openScreen({ isFocused });
  const { rerender } = await renderHook((value: string) => useTapGuardOnChange(value), { wrapper, initialProps: 'a' });
  await rerender('b');
  expect(isTapIgnored()).toBe(false);
  isFocused.mockReturnValue(true); // the user has returned
  await rerender('b');
  expect(isTapIgnored()).toBe(false);
  await rerender('c');
  expect(isTapIgnored()).toBe(true);
});
