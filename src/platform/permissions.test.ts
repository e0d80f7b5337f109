import { wait } from '../../tests/time';
import { showAlert } from './dialogs';
import { requestSystemPermission } from './permissions';

/** The open permission dialogs. */
const mockOpen: { name: string; answer: (granted: boolean) => void; fail: () => void }[] = [];
const mockAsk = (name: string) =>
  new Promise((resolve, fail) => mockOpen.push({ name, answer: (granted) => resolve({ granted }), fail }));
let mockStatus = {};

jest.mock('./dialogs', () => ({ showAlert: jest.fn() }));
jest.mock('expo-notifications', () => ({
  getPermissionsAsync: async () => ({}),
  requestPermissionsAsync: () => mockAsk('notifications'),
}));
jest.mock('expo-camera', () => ({
  Camera: { getCameraPermissionsAsync: async () => ({}), requestCameraPermissionsAsync: () => mockAsk('camera') },
}));
jest.mock('expo-media-library/legacy', () => ({
  getPermissionsAsync: async () => mockStatus,
  requestPermissionsAsync: () => mockAsk('saving'),
}));

async function theOpenDialog(name: string) {
  await wait();
  expect(mockOpen.map((dialog) => dialog.name)).toEqual([name]);
  return mockOpen.pop()!;
}

/** The options of the alert that shows the reason for a request. */
const reasonAlert = () => jest.mocked(showAlert).mock.lastCall![2]!;

test('one permission dialog is open at a time, and calls for the same permission share its answer', async () => {
  const notifications = requestSystemPermission('notifications');
  const camera = requestSystemPermission('camera');
  const saving = requestSystemPermission('saving');
  const sameCamera = requestSystemPermission('camera');
  const notificationsDialog = await theOpenDialog('notifications');
  const sameNotifications = requestSystemPermission('notifications');
  notificationsDialog.answer(true);
  (await theOpenDialog('camera')).answer(false);
  (await theOpenDialog('saving')).answer(true);

  expect(await Promise.all([notifications, sameNotifications])).toEqual([true, true]);
  expect(await Promise.all([camera, sameCamera])).toEqual([false, false]);
  expect(await saving).toBe(true);
  expect(mockOpen).toEqual([]);
});

test('a request that fails counts as refused, doesn’t block the next one, and can be repeated', async () => {
  const camera = requestSystemPermission('camera');
  const notifications = requestSystemPermission('notifications');
  (await theOpenDialog('camera')).fail();
  (await theOpenDialog('notifications')).answer(true);
  expect(await camera).toBe(false);
  expect(await notifications).toBe(true);

  const cameraAgain = requestSystemPermission('camera');
  (await theOpenDialog('camera')).answer(true);
  expect(await cameraAgain).toBe(true);
});

test.each([
  { status: 'undetermined', canAskAgain: true, isReasonShown: false },
  { status: 'denied', canAskAgain: true, isReasonShown: true },
  { status: 'denied', canAskAgain: false, isReasonShown: false },
])(
  'with the status $status (can ask again: $canAskAgain), the reason is shown first: $isReasonShown',
  async ({ status, canAskAgain, isReasonShown }) => {
    mockStatus = { status, canAskAgain };
    jest.mocked(showAlert).mockClear();
    const answer = requestSystemPermission('saving', { title: 'Storage', message: 'To keep the file.' });
    await wait();
    expect(showAlert).toHaveBeenCalledTimes(isReasonShown ? 1 : 0);
    if (isReasonShown) {
      expect(mockOpen).toEqual([]);
      reasonAlert().buttons![0]!.onPress!();
    }
    (await theOpenDialog('saving')).answer(true);
    expect(await answer).toBe(true);
  },
);

test('the permission dialog also opens if another alert replaces the one with the reason', async () => {
  mockStatus = { status: 'denied', canAskAgain: true };
  const saving = requestSystemPermission('saving', { title: 'Storage', message: 'To keep it.' });
  const camera = requestSystemPermission('camera');
  await wait();
  reasonAlert().onDismiss!();
  (await theOpenDialog('saving')).answer(false);
  (await theOpenDialog('camera')).answer(true);
  expect(await saving).toBe(false);
  expect(await camera).toBe(true);
});
