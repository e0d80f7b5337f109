import { act, renderHook } from '@testing-library/react-native';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';
import { useAttach } from './useAttach';

jest.mock('@/platform/picker', () => ({ pickFile: jest.fn(), pickMedia: jest.fn() }));

const video = mediaFile('file:///walk.mp4');
const photo = mediaFile('file:///photo.jpg');
const gif = mediaFile('file:///applause.gif');

test('a video that arrives late is ignored if the user has added another file since, or has erased the text', async () => {
  let finish: (file: MediaFile) => void;
  jest.mocked(pickMedia).mockImplementation(() => new Promise((resolve) => (finish = resolve)));
  jest.mocked(pickFile).mockResolvedValue(gif);
  const onFile = jest.fn();
  const { result, rerender } = await renderHook((hasText: boolean) => useAttach('1/c//', hasText, onFile), {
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

  await act(async () => result.current.handleOpenMediaPicker());
  await act(async () => result.current.attachCapture(photo));
  await act(async () => finish(video));
  expect(onFile).toHaveBeenLastCalledWith(photo);

  await act(async () => result.current.handleOpenMediaPicker());
  await act(async () => finish(video));
  expect(onFile).toHaveBeenLastCalledWith(video);
});
