import { act, renderHook } from '@testing-library/react-native';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';
import { useAttach } from './useAttach';

jest.mock('@/platform/picker', () => ({ pickFile: jest.fn(), pickMedia: jest.fn() }));

const video = mediaFile('file:///walk.mp4');
const gif = mediaFile('file:///applause.gif');

test('a file that loads slowly is ignored if the user picks another one or erases the text', async () => {
  let finish: (file: MediaFile) => void;
  jest.mocked(pickMedia).mockImplementation(() => new Promise((resolve) => (finish = resolve)));
  jest.mocked(pickFile).mockResolvedValue(gif);
  const [onFile, onReading] = [jest.fn(), jest.fn()];
  const { result, rerender } = await renderHook((hasText: boolean) => useAttach(hasText, onFile, onReading), {
    initialProps: true,
  });

  await act(async () => result.current.handleOpenMediaPicker());
  await act(async () => result.current.pickDocument());
  await act(async () => finish(video));
  await act(async () => result.current.handleOpenMediaPicker());
  await rerender(false);
  await rerender(true);
  await act(async () => finish(video));
  expect(onFile.mock.calls).toEqual([[gif]]);
  expect(onReading).toHaveBeenLastCalledWith(false);

  await act(async () => result.current.handleOpenMediaPicker());
  expect(onReading).toHaveBeenLastCalledWith(true);
  await act(async () => finish(video));
  expect(onFile).toHaveBeenLastCalledWith(video);
  expect(onReading).toHaveBeenLastCalledWith(false);
});
