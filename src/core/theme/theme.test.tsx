import { act, renderHook } from '@testing-library/react-native';
import { Appearance } from 'react-native';
import { storage } from '../storage/storage';
import { type Theme, ThemeProvider, useTheme } from './theme';

jest.mock('@/platform/screen', () => ({ SystemBars: () => null }));

const start = (stored: Theme | undefined, phone: Theme | 'unspecified') => {
  storage.appTheme.set(stored);
  jest.spyOn(Appearance, 'getColorScheme').mockReturnValue(phone);
  const drawn: Theme[] = [];
  const useDrawn = () => {
    const value = useTheme();
    drawn.push(value.theme);
    return value;
  };
  return renderHook(useDrawn, { wrapper: ThemeProvider }).then(({ result }) => ({ result, drawn }));
};

it.each([
  { stored: undefined, phone: 'dark', theme: 'dark' },
  { stored: undefined, phone: 'light', theme: 'light' },
  { stored: undefined, phone: 'unspecified', theme: 'light' },
  { stored: 'dark', phone: 'light', theme: 'dark' },
  { stored: 'light', phone: 'dark', theme: 'light' },
] as const)('starts $theme with $stored stored on a $phone phone, from the first frame', async (at) => {
  const { drawn } = await start(at.stored, at.phone);
  expect(new Set(drawn)).toEqual(new Set([at.theme]));
});

it('keeps what the user switched to for later starts', async () => {
  const { result } = await start(undefined, 'dark');
  await act(() => result.current.toggleTheme());
  expect(result.current).toMatchObject({ theme: 'light', isLightMode: true, isDarkMode: false });
  expect(storage.appTheme.get()).toBe('light');
});
