import { render, screen } from '@testing-library/react-native';
import { StatusBar } from 'expo-status-bar';
import { grounds } from './bars';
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
