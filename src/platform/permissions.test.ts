import { wait } from '../../tests/time';
import { showAlert } from './dialogs';
import { requestSystemPermission } from './permissions';

/** The questions on the screen. */
const mockOpen: { name: string; answer: (granted: boolean) => void; fail: () => void }[] = [];
const mockAsk = (name: string) =>
  new Promise((resolve, fail) => mockOpen.push({ name, answer: (granted) => resolve({ granted }), fail }));
let mockStanding = {};

jest.mock('./dialogs', () => ({ showAlert: jest.fn() }));
jest.mock('expo-notifications', () => ({
  getPermissionsAsync: async () => ({}),
  requestPermissionsAsync: () => mockAsk('notifications'),
}));
jest.mock('expo-camera', () => ({
  Camera: { getCameraPermissionsAsync: async () => ({}), requestCameraPermissionsAsync: () => mockAsk('camera') },
}));
jest.mock('expo-media-library/legacy', () => ({
  getPermissionsAsync: async () => mockStanding,
  requestPermissionsAsync: () => mockAsk('library'),
}));

async function theOpenQuestion(name: string) {
  await wait();
  expect(mockOpen.map((question) => question.name)).toEqual([name]);
  return mockOpen.pop()!;
}

test('one question is open at a time, and those who want the same share its answer', async () => {
  const first = (['notifications', 'camera', 'saving', 'camera'] as const).map((name) => requestSystemPermission(name));
  const open = await theOpenQuestion('notifications');
  const late = requestSystemPermission('notifications');
  open.answer(true);
  (await theOpenQuestion('camera')).answer(false);
  (await theOpenQuestion('library')).answer(true);

  expect(await Promise.all([...first, late])).toEqual([true, false, true, false, true]);
  expect(mockOpen).toEqual([]);
});

test('a question that fails is a refusal, holds up no other, and can be asked again', async () => {
  const first = [requestSystemPermission('camera'), requestSystemPermission('notifications')];
  (await theOpenQuestion('camera')).fail();
  (await theOpenQuestion('notifications')).answer(true);
  expect(await Promise.all(first)).toEqual([false, true]);

  const again = requestSystemPermission('camera');
  (await theOpenQuestion('camera')).answer(true);
  expect(await again).toBe(true);
});

test.each([
  ['undetermined', true, false],
  ['denied', true, true],
  ['denied', false, false],
])('%s, can be asked again: %s; the reason is told first: %s', async (status, canAskAgain, isTold) => {
  mockStanding = { status, canAskAgain };
  const alert = jest.mocked(showAlert).mockClear();
  const answer = requestSystemPermission('saving', { title: 'Storage', message: 'To keep the file.' });
  await wait();
  expect([alert.mock.calls.length, mockOpen.length]).toEqual(isTold ? [1, 0] : [0, 1]);

  alert.mock.lastCall?.[2]?.buttons?.[0]?.onPress?.();
  (await theOpenQuestion('library')).answer(true);
  expect(await answer).toBe(true);
});

test('a reason that another alert has pushed aside holds up no question', async () => {
  mockStanding = { status: 'denied', canAskAgain: true };
  const answers = [
    requestSystemPermission('saving', { title: 'Storage', message: 'To keep it.' }),
    requestSystemPermission('camera'),
  ];
  await wait();
  jest.mocked(showAlert).mock.lastCall?.[2]?.onDismiss?.();
  (await theOpenQuestion('library')).answer(false);
  (await theOpenQuestion('camera')).answer(true);
  expect(await Promise.all(answers)).toEqual([false, true]);
});
