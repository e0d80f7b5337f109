import { fireEvent, render, screen } from '@testing-library/react-native';
import { reportPlaying } from '@/platform/audioSession';
import type { VideoProps } from '@/platform/video';
import { advanceTime } from '../../../../tests/time';
import { VideoPlayer } from './VideoPlayer';

const mockVideo = { load: jest.fn(), unload: jest.fn(), pause: jest.fn() };
let mockLeave = () => {};
jest.mock('@/platform/video', () => ({
  VideoView: ({ ref }: VideoProps) => jest.requireActual('react').useImperativeHandle(ref, () => mockVideo, []),
}));
jest.mock('../useInView', () => ({ useInView: (_: boolean, leave: () => void) => void (mockLeave = leave) }));

const advanceSeconds = async (seconds: number) => {
  for (let second = 0; second < seconds; second++) await advanceTime(1000);
};

test('a broken video is loaded four times, without playing once it is out of view, and again when the user retries', async () => {
  jest.useFakeTimers();
  mockVideo.load.mockRejectedValue(new Error('Broken'));
  const plays = () => mockVideo.load.mock.calls.map(([, { play }]) => play);
  await render(<VideoPlayer uri="https://x/a.mp4" />);
  await advanceSeconds(1);
  mockLeave();
  await advanceSeconds(30);
  expect(plays()).toEqual([true, false, false, false]);

  await fireEvent.press(screen.getByRole('button', { name: 'Réessayer' }));
  await advanceSeconds(1);
  await screen.unmount();
  await advanceSeconds(30);
  expect(plays().slice(4)).toEqual([true]);
});

test('a video pauses other players when it opens, but not when it is loaded again after a failure', async () => {
  jest.useFakeTimers();
  mockVideo.load.mockRejectedValue(new Error('Broken'));
  const pause = jest.fn();
  reportPlaying(pause, true);
  await render(<VideoPlayer uri="https://x/a.mp4" />);
  expect(pause).toHaveBeenCalledTimes(1);
  reportPlaying(pause, true);
  await advanceSeconds(30);
  expect(pause).toHaveBeenCalledTimes(1);
});
