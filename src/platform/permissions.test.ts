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
  requestPermissionsAsync: () => mockAsk('library'),
}));

async function theOpenDialog(name: string) {
  await wait();
  expect(mockOpen.map((dialog) => dialog.name)).toEqual([name]);
  return mockOpen.pop()!;
}

test('one permission dialog is open at a time, and calls for the same permission share its answer', async () => {
  const first = (['notifications', 'camera', 'saving', 'camera'] as const).map((name) => requestSystemPermission(name));
  const open = await theOpenDialog('notifications');
  const late = requestSystemPermission('notifications');
  open.answer(true);
  (await theOpenDialog('camera')).answer(false);
  (await theOpenDialog('library')).answer(true);

  expect(await Promise.all([...first, late])).toEqual([true, false, true, false, true]);
  expect(mockOpen).toEqual([]);
});

test('a request that fails counts as refused, doesn’t block the next one, and can be repeated', async () => {
  const first = [requestSystemPermission('camera'), requestSystemPermission('notifications')];
  (await theOpenDialog('camera')).fail();
  (await theOpenDialog('notifications')).answer(true);
  expect(await Promise.all(first)).toEqual([false, true]);

  const again = requestSystemPermission('camera');
  (await theOpenDialog('camera')).answer(true);
  expect(await again).toBe(true);
});

test.each([
  ['undetermined', true, false],
  ['denied', true, true],
  ['denied', false, false],
])(
  'with the status %s (can ask again: %s), the reason is shown first: %s',
  async (status, canAskAgain, isReasonShown) => {
    mockStatus = { status, canAskAgain };
    const alert = jest.mocked(showAlert).mockClear();
    const answer = requestSystemPermission('saving', { title: 'Storage', message: 'To keep the file.' });
    await wait();
    expect({ alerts: alert.mock.calls.length, dialogs: mockOpen.length }).toEqual(
      isReasonShown ? { alerts: 1, dialogs: 0 } : { alerts: 0, dialogs: 1 },
    );

    alert.mock.lastCall?.[2]?.buttons?.[0]?.onPress?.();
    (await theOpenDialog('library')).answer(true);
    expect(await answer).toBe(true);
  },
);

test('a reason that another alert has replaced doesn’t block the requests', async () => {
  mockStatus = { status: 'denied', canAskAgain: true };
  const answers = [
    requestSystemPermission('saving', { title: 'Storage', message: 'To keep it.' }),
    requestSystemPermission('camera'),
  ];
  await wait();
  jest.mocked(showAlert).mock.lastCall?.[2]?.onDismiss?.();
  (await theOpenDialog('library')).answer(false);
  (await theOpenDialog('camera')).answer(true);
  expect(await Promise.all(answers)).toEqual([false, true]);
});
