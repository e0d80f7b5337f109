import { act, renderHook } from '@testing-library/react-native';
import { compress } from '@/platform/compressor';
import { mediaFile } from '@/platform/mediaFile';
import { pickFile, pickMedia } from '@/platform/picker';
import { useAttach } from './useAttach';

jest.mock('@/platform/picker', () => ({ pickFile: jest.fn(), pickMedia: jest.fn() }));
jest.mock('@/platform/compressor', () => ({ compress: jest.fn() }));

const video = mediaFile('file:///walk.mp4');
const gif = mediaFile('file:///applause.gif');

test.each([
  ['a later choice overtakes it', gif, gif],
  ['a cancelled choice lets it finish', null, { ...video, uri: 'file:///small.mp4' }],
])('while a video is compressed, %s', async (_, later, attached) => {
  let finish: (uri: string) => void;
  jest.mocked(compress).mockReturnValue(new Promise((resolve) => (finish = resolve)));
  jest.mocked(pickMedia).mockResolvedValue(video);
  jest.mocked(pickFile).mockResolvedValue(later);
  const [onFile, onCompressing] = [jest.fn(), jest.fn()];
  const { result } = await renderHook(() => useAttach(onFile, onCompressing));

  await act(async () => result.current.handleOpenMediaPicker());
  expect(onCompressing).toHaveBeenLastCalledWith(0);
  await act(async () => result.current.pickDocument());
  await act(async () => finish('file:///small.mp4'));

  expect(onFile.mock.calls).toEqual([[attached]]);
  expect(onCompressing).toHaveBeenLastCalledWith();
});
