import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { SharedIn } from '@/platform/sharedIn';
import { downloadFileLibrary, saveToLibraryAsync } from '../downloadFileLibrary';
import { ShareIntentProvider } from '../ShareIntentProvider';
import { PictureViewer } from './PictureViewer';

let mockShareIn = (_: SharedIn) => {};
jest.mock('@/platform/sharedIn', () => ({
  onSharedIn: (listener: typeof mockShareIn) => ((mockShareIn = listener), () => {}),
  clearSharedIn() {},
}));
jest.mock('../downloadFileLibrary', () => ({
  downloadFileLibrary: jest.fn(() => new Promise(() => {})),
  saveToLibraryAsync: jest.fn(async () => {}),
}));

const pictures = [{ uri: 'https://x/a.jpg' }, { uri: 'file:///b.jpg' }];
const turn = (actionName: string) =>
  fireEvent(screen.getByRole('adjustable'), 'accessibilityAction', { nativeEvent: { actionName } });
const download = () => fireEvent.press(screen.getByRole('button', { name: 'Télécharger' }));

test('a screen reader can change the picture; a double tap downloads it once, and a local picture needs no download', async () => {
  await render(<PictureViewer pictures={pictures} onClose={() => {}} />);
  await turn('decrement');
  await download();
  await download();
  await turn('increment');
  await turn('increment');
  expect(screen.getByRole('adjustable')).toHaveAccessibilityValue({ text: 'Photo 2 sur 2' });
  await download();
  expect(jest.mocked(downloadFileLibrary).mock.calls).toEqual([['https://x/a.jpg']]);
  expect(jest.mocked(saveToLibraryAsync).mock.calls).toEqual([['file:///b.jpg']]);
});

test('the viewer closes when another app shares content', async () => {
  const onClose = jest.fn();
  await render(<PictureViewer pictures={pictures} onClose={onClose} />, { wrapper: ShareIntentProvider });
  expect(onClose).not.toHaveBeenCalled();
  await act(async () => mockShareIn({ text: 'Hello' }));
  expect(onClose).toHaveBeenCalledTimes(1);
});
