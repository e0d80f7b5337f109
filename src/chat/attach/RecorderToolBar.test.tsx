import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { checkAudioPermission } from '@/core/media/askPermission';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { startRecording } from '@/platform/recorder';
import { RecorderToolBar } from './RecorderToolBar';

jest.mock('@/core/media/askPermission', () => ({ checkAudioPermission: jest.fn() }));
jest.mock('@/core/ui/Animation', () => ({ Animation: () => null }));
jest.mock('@/platform/dialogs');
jest.mock('@/platform/recorder', () => ({ startRecording: jest.fn() }));
jest.mock('@/platform/screen', () => ({ keepAwake: () => () => {}, SystemBars: () => null }));

const onEnd = jest.fn();
const recording = { lengthMs: () => 59_600, stop: jest.fn(), discard: jest.fn(async () => {}) };

beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(checkAudioPermission).mockResolvedValue(true);
  jest.mocked(startRecording).mockResolvedValue(recording);
  recording.stop.mockResolvedValue({ ...mediaFile('file:///x.m4a'), seconds: 59.6 });
});

test('stopping a recording returns a voice note', async () => {
  await render(<RecorderToolBar onEnd={onEnd} />);
  await screen.findByText('1:00');
  await fireEvent.press(screen.getByRole('button', { name: 'Arrêter' }));
  const note = { kind: 'audio', uri: 'file:///x.m4a', name: 'audio', mimeType: 'audio/m4a', extension: 'm4a' };
  expect(onEnd.mock.calls).toEqual([[note]]);
  expect(showAlert).not.toHaveBeenCalled();
});

test.each([
  ['a refused microphone', 'Autorisation requise', () => jest.mocked(checkAudioPermission).mockResolvedValue(false)],
  ['a failed start', 'Microphone', () => jest.mocked(startRecording).mockRejectedValue(new Error())],
  ['a failed stop', 'Microphone', () => recording.stop.mockRejectedValue(new Error())],
])('after %s, "%s" is shown and the bar closes', async (_name, title, breakIt) => {
  breakIt();
  await render(<RecorderToolBar onEnd={onEnd} />);
  await fireEvent.press(screen.getByRole('button', { name: 'Arrêter' }));
  expect(onEnd.mock.calls).toEqual([[undefined]]);
  expect(jest.mocked(showAlert).mock.calls.map(([heading]) => heading)).toEqual([expect.stringContaining(title)]);
});

test('a recording that starts after the bar was closed is discarded', async () => {
  let start = (_: typeof recording) => {};
  jest.mocked(startRecording).mockReturnValue(new Promise((resolve) => (start = resolve)));
  await render(<RecorderToolBar onEnd={onEnd} />);
  await screen.unmount();
  await act(async () => start(recording));
  expect(recording.discard).toHaveBeenCalled();
  expect(showAlert).not.toHaveBeenCalled();
});
