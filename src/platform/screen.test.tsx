import { render, screen } from '@testing-library/react-native';
import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';
import { barBackgrounds } from './bars';
import { device } from './device';
import { SystemBars } from './screen';

test('the last mounted `SystemBars` overrides the props that it sets, until it unmounts', async () => {
  const setStyle = jest.spyOn(StatusBar, 'setStyle');
  const app = (theme: 'dark' | 'light', isOpen: boolean) => (
    <>
      <SystemBars icons={theme} navigationBackground={theme} />
      {isOpen && <SystemBars icons="light" statusBackground="black" />}
    </>
  );
  await render(app('dark', true));
  expect(setStyle).toHaveBeenLastCalledWith('light', true);
  expect(barBackgrounds.get()).toEqual({ statusBackground: 'black', navigationBackground: 'dark' });

  await screen.rerender(app('dark', false));
  expect(setStyle).toHaveBeenLastCalledWith('dark', true);
  expect(barBackgrounds.get().statusBackground).toBeUndefined();

  // An update of the first one doesn't override the last one.
  await screen.rerender(app('dark', true));
  await screen.rerender(app('light', true));
  expect(barBackgrounds.get()).toEqual({ statusBackground: 'black', navigationBackground: 'light' });
});

test.each([
  [
    'on a white page in the dark theme',
    [{ icons: 'light', navigationBackground: 'black' }, { icons: 'dark' }],
    'light',
  ],
  [
    'on a dialog over a black page',
    [{ navigationBackground: 'black' }, { navigationBackground: 'transparent' }],
    'light',
  ],
  [
    'on a white sheet over a story',
    [{ icons: 'light', navigationBackground: '#000000' }, { navigationBackground: '#FFFFFF00' }],
    'dark',
  ],
] as const)('Android’s navigation buttons are visible %s', async (_, bars, buttons) => {
  device.os = 'android';
  const setStyle = jest.spyOn(NavigationBar, 'setStyle');
  await render(
    <>
      {bars.map((given, index) => (
        <SystemBars key={index} {...given} />
      ))}
    </>,
  );
  expect(setStyle).toHaveBeenLastCalledWith(buttons);
});
