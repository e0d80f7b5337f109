import { focusManager } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react-native';
import { Profiler } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { advanceTime } from '../../../tests/time';
import { Text } from '../ui/Text';
import { useClock } from './clock';
import { Countdown } from './Countdown';

const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();

const countdowns = () => screen.queryAllByRole('timer').map(({ props }) => props.children);

function Poll({ until }: { until: string }) {
  const end = Date.parse(until);
  return <Text>{useClock((now) => now < end, end) ? 'open' : 'closed'}</Text>;
}

beforeEach(() =>
  jest.useFakeTimers({ now: 1_800_000_000_000, doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] }),
);
afterEach(() => jest.useRealTimers());

it('uses one timer for all, re-renders only what changes, and stops when the last poll has closed', async () => {
  const onRender = jest.fn();
  await render(
    <>
      <Countdown until={inSeconds(3)} />
      <Countdown until={inSeconds(5)} />
      <Profiler id="poll" onRender={onRender}>
        <Poll until={inSeconds(3)} />
      </Profiler>
    </>,
  );
  expect(jest.getTimerCount()).toBe(1);

  await advanceTime(2000);
  expect(countdowns()).toEqual(['00:00:01', '00:00:03']);
  expect(onRender).toHaveBeenCalledTimes(1);

  await advanceTime(1000);
  expect(screen.getByText('closed')).toBeTruthy();
  expect(countdowns()).toEqual(['00:00:02']);

  await advanceTime(2000);
  expect(countdowns()).toEqual([]);
  expect(jest.getTimerCount()).toBe(0);
});

const listeners: Record<string, () => void> = {};
const wrapper = openScreen({
  isFocused: () => true,
  addListener: (event: string, listener: () => void) => ((listeners[event] = listener), () => {}),
});

it.each([
  ['in the background', (isVisible: boolean) => focusManager.setFocused(isVisible)],
  ['behind another screen', (isVisible: boolean) => listeners[isVisible ? 'focus' : 'blur']!()],
])('pauses %s, and shows the right time immediately afterwards', async (_, setVisible) => {
  await render(<Countdown until={inSeconds(7200)} />, { wrapper });
  await act(() => setVisible(false));
  expect(jest.getTimerCount()).toBe(0);

  await advanceTime(3_600_000);
  await act(() => setVisible(true));
  expect(screen.getByText('01:00:00')).toBeTruthy();

  await screen.unmount();
  expect(jest.getTimerCount()).toBe(0);
});
