import { render, screen } from '@testing-library/react-native';
import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';
import { grounds } from './bars';
import { device } from './device';
import { SystemBars } from './screen';

test('the last one mounted holds, in what it gives, until it goes', async () => {
  const setStyle = jest.spyOn(StatusBar, 'setStyle');
  const app = (theme: 'dark' | 'light', isOpen: boolean) => (
    <>
      <SystemBars icons={theme} navigationBackground={theme} />
      {isOpen && <SystemBars icons="light" statusBackground="black" />}
    </>
  );
  await render(app('dark', true));
  expect(setStyle).toHaveBeenLastCalledWith('light', true);
  expect(grounds.get()).toEqual({ statusBackground: 'black', navigationBackground: 'dark' });

  await screen.rerender(app('dark', false));
  expect(setStyle).toHaveBeenLastCalledWith('dark', true);
  expect(grounds.get().statusBackground).toBeUndefined();

  // A change beneath does not come to lie on top.
  await screen.rerender(app('dark', true));
  await screen.rerender(app('light', true));
  expect(grounds.get()).toEqual({ statusBackground: 'black', navigationBackground: 'light' });
});

test.each([
  ['a white page in the dark', [{ icons: 'light', navigationBackground: 'black' }, { icons: 'dark' }], 'light'],
  ['a dialog over it', [{ navigationBackground: 'black' }, { navigationBackground: 'transparent' }], 'light'],
  [
    'a white sheet over a story',
    [{ icons: 'light', navigationBackground: '#000000' }, { navigationBackground: '#FFFFFF00' }],
    'dark',
  ],
] as const)('Android’s buttons are seen on what lies behind them: %s', async (_name, bars, buttons) => {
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
