/*
 * Drives the camera path of the dialog with faked permissions and fake timers, and checks which of
 * the caller's callbacks run. Each test sets the refused permission, if any, before chooseCamera
 * renders the dialog and presses the button.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { advanceTime } from '../../tests/time';
import { ModalGallery } from './ModalGallery';

/**
 * Jest moves jest.mock above the imports and rejects factories that use outer variables, unless
 * their names start with `mock`. The value is read at each request, so a test can still change it.
 */
let mockRefused: string | null = null;
// Nothing counts as granted beforehand, so the answer depends on the request.
jest.mock('@/platform/permissions', () => ({
  readPermission: async () => false,
  requestSystemPermission: async (permission: string) => permission !== mockRefused,
}));
jest.mock('@/platform/dialogs');

const caller = { setModalGallery: jest.fn(), pickImage: jest.fn(), setCameraPermission: jest.fn() };

async function chooseCamera() {
  await render(<ModalGallery modalGallery {...caller} />);
  await fireEvent.press(screen.getByRole('button', { name: 'Caméra' }));
  await advanceTime(300); // the dialog closes later than the alert opens
}

// clearAllMocks empties the recorded calls, which the exact call lists in the tests rely on.
beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  mockRefused = null;
});

test('the caller opens the camera if all permissions are granted', async () => {
  await chooseCamera();
  expect(caller.setCameraPermission.mock.calls).toEqual([[true]]);
  expect(caller.setModalGallery).not.toHaveBeenCalled();
  expect(showAlert).not.toHaveBeenCalled();
});

test.each(['camera', 'cameraMicrophone'])(
  'without the permission %s an alert opens, and the dialog closes',
  async (refused) => {
    mockRefused = refused;
    await chooseCamera();
    expect(showAlert).toHaveBeenCalledTimes(1);
    expect(caller.setModalGallery.mock.calls).toEqual([[false]]);
    expect(caller.setCameraPermission).not.toHaveBeenCalled();
  },
);
