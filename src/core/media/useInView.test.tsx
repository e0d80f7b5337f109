import { renderHook } from '@testing-library/react-native';
import { Dimensions, type View } from 'react-native';
import { openScreen } from '../../../tests/openScreen';
import { useInView } from './useInView';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const bottom = Dimensions.get('window').height;

/** A player 100 points high. */
async function showPlayer(top: number) {
  const onLeave = jest.fn();
  const addListener = jest.fn((_event: string, _listener: () => void) => () => {});
  const wrapper = openScreen({ addListener });
  const hook = await renderHook((plays: boolean) => useInView(plays, onLeave), { initialProps: false, wrapper });
  const measureInWindow = jest.fn<void, Parameters<View['measureInWindow']>>((tell) => tell(0, top, 300, 100));
  hook.result.current.current = { measureInWindow } as never;
  const scrollTo = (next: number) => {
    top = next;
    jest.advanceTimersByTime(100);
  };
  return { onLeave, measureInWindow, scrollTo, setPlaying: hook.rerender, blur: addListener.mock.calls[0]![1] };
}

test.each([
  ['scrolled within the window', [200, 0, bottom - 100], false],
  ['scrolled partly over the top', [200, -5], true],
  ['scrolled partly under the bottom', [200, bottom - 95], true],
  ['started partly outside', [-40, -40, -20], false],
  ['started partly outside and pushed further', [-40, -50], true],
  ['started partly outside, brought in and pushed out a little', [-40, 10, -5], true],
  ['started where nobody sees it', [-400], true],
])('a player that is %s', async (_, [start, ...tops], stops) => {
  const { onLeave, scrollTo, setPlaying } = await showPlayer(start!);
  await setPlaying(true);
  tops.forEach(scrollTo);
  expect(onLeave.mock.calls).toEqual(stops ? [['window']] : []);
});

test('nothing is measured while nothing plays, nor on a hidden screen that is not drawn again', async () => {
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
