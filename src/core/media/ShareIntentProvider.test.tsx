import { act, renderHook } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { onSharedIn } from '@/platform/sharedIn';
import { ShareIntentProvider, useShareIntentContext } from './ShareIntentProvider';

jest.mock('@/platform/dialogs');
jest.mock('@/platform/sharedIn', () => ({ onSharedIn: jest.fn(() => () => {}), clearSharedIn: jest.fn() }));

const file = (name: string) => ({ file: mediaFile(`file:///${name}`) });

test.each([
  ['clip.AVI', file('clip.AVI'), 'video'],
  ['drawing.svg', file('drawing.svg'), null],
  ['an unreadable file', null, null],
])('%s is shared into the app: pictures and videos are provided, others show an alert', async (_, shared, kind) => {
  const { result } = await renderHook(useShareIntentContext, { wrapper: ShareIntentProvider });
  await act(async () => jest.mocked(onSharedIn).mock.lastCall![0](shared));
  expect(result.current.shareIntent).toEqual(kind && { file: { ...shared?.file, kind } });
  expect(showAlert).toHaveBeenCalledTimes(kind ? 0 : 1);
  jest.mocked(showAlert).mockClear();
});
