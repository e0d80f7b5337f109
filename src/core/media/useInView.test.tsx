import { renderHook } from '@testing-library/react-native';
import { Dimensions, type View } from 'react-native';
import { openScreen } from '../../../tests/openScreen';
import { useInView } from './useInView';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const bottom = Dimensions.get('window').height;

/** Renders a player that is 100 points high, at this distance from the top of the window. */
async function showPlayer(top: number) {
  const onLeave = jest.fn();
  const addListener = jest.fn((_event: string, _listener: () => void) => () => {});
  const wrapper = openScreen({ addListener });
  const hook = await renderHook((plays: boolean) => useInView(plays, onLeave), { initialProps: false, wrapper });
  const measureInWindow = jest.fn<void, Parameters<View['measureInWindow']>>((callback) => callback(0, top, 300, 100));
  hook.result.current.current = { measureInWindow } as never;
  const scrollTo = (next: number) => {
    top = next;
    jest.advanceTimersByTime(200);
  };
  return { onLeave, measureInWindow, scrollTo, setPlaying: hook.rerender, blur: addListener.mock.calls[0]![1] };
}

test.each([
  ['is scrolled within the window', false, [200, 0, bottom - 100]],
  ['is scrolled partly over the top', true, [200, -5]],
  ['is scrolled partly under the bottom', true, [200, bottom - 95]],
  ['was started partly outside the window', false, [-40, -40, -20]],
  ['was started partly outside and is scrolled further out', true, [-40, -50]],
  ['was started partly outside, scrolled in, and is scrolled out a little', true, [-40, 10, -5]],
  ['was started outside the window', true, [-400]],
])('a player that %s must pause: %s', async (_, mustPause, [start, ...tops]) => {
  const { onLeave, scrollTo, setPlaying } = await showPlayer(start!);
  await setPlaying(true);
  [start!, ...tops].forEach(scrollTo);
  expect(onLeave.mock.calls[0]).toEqual(mustPause ? ['window'] : undefined);
});

test('a player continues while the user turns the phone, and pauses if it has left the window afterwards', async () => {
  const { onLeave, scrollTo, setPlaying } = await showPlayer(200);
  await setPlaying(true);
  const { width, height, ...window } = Dimensions.get('window');
  Dimensions.set({ window: { ...window, width: height, height: width } });
  scrollTo(2000);
  scrollTo(200);
  jest.advanceTimersByTime(1000);
  expect(onLeave).not.toHaveBeenCalled();
  scrollTo(2000);
  expect(onLeave).toHaveBeenCalledWith('window');
});

test('the position is measured only while the player plays on a visible screen', async () => {
  const { onLeave, measureInWindow, scrollTo, setPlaying, blur } = await showPlayer(200);
  scrollTo(-400);
  scrollTo(200);
  await setPlaying(true);
  await setPlaying(false);
  scrollTo(200);
  await setPlaying(true);
  blur();
  scrollTo(200);
  expect(measureInWindow).toHaveBeenCalledTimes(2); // once at each start
  expect(onLeave.mock.calls).toEqual([['screen']]);
});
