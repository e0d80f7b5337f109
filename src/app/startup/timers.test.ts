import { AppState, type AppStateStatus } from 'react-native';
import { pauseInBackground, runEvery } from './timers';

it('pauses timers in the background, and runs an overdue timer once on return', () => {
  jest.useFakeTimers();
  let change: (state: AppStateStatus) => void = () => {};
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    change = listener as typeof change;
    return { remove() {} };
  });
  pauseInBackground();
  const run = jest.fn();
  const controller = new AbortController();
  runEvery(10, run, controller.signal);
  jest.advanceTimersByTime(25);
  expect(run).toHaveBeenCalledTimes(2);
  change('background');
  jest.advanceTimersByTime(100);
  expect(run).toHaveBeenCalledTimes(2);
  change('active');
  expect(run).toHaveBeenCalledTimes(3);
  controller.abort();
  jest.advanceTimersByTime(100);
  expect(run).toHaveBeenCalledTimes(3);
});
