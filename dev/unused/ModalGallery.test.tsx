import { fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { advanceTime } from '../../tests/time';
import { ModalGallery } from './ModalGallery';

let mockRefused: string | null = null;
jest.mock('@/platform/permissions', () => ({
  readPermission: async () => false,
  requestSystemPermission: async (permission: string) => permission !== mockRefused,
}));
jest.mock('@/platform/dialogs');

test.each([null, 'camera', 'cameraMicrophone'])('the camera is asked for, and %s is refused', async (refused) => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  mockRefused = refused;
  const host = { setModalGallery: jest.fn(), pickImage: jest.fn(), setCameraPermission: jest.fn() };
  await render(<ModalGallery modalGallery {...host} />);
  await fireEvent.press(screen.getByRole('button', { name: 'Caméra' }));
  await advanceTime(300);
  expect(host.setCameraPermission.mock.calls).toEqual(refused ? [] : [[true]]);
  expect(host.setModalGallery.mock.calls).toEqual(refused ? [[false]] : []);
  expect(showAlert).toHaveBeenCalledTimes(refused ? 1 : 0);
});
