/*
 * Tests the modal camera together with the real viewfinder and shutter; only the phone's camera,
 * permissions and dialogs are replaced. The fake camera view stores its latest props and the
 * pending capture in `mockPhone`, so a test decides when the camera is ready and when, or how, a
 * capture ends. `Host` plays the parent, and `onCapture` records what would be attached.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import type { CameraProps } from '@/platform/camera';
import { showAlert } from '@/platform/dialogs';
import { advanceTime } from '../../../../tests/time';
import { Button } from '../../ui/Button';
import { ModalCamera } from './ModalCamera';

type PendingCapture = { resolve: (result: unknown) => void; reject: (failure: Error) => void };
/**
 * Shared between the mocks and the tests. Jest lifts `jest.mock` above the imports and lets its
 * factories use outer variables only if their names start with `mock`.
 */
const mockPhone = {} as { view: CameraProps; capture: PendingCapture; refused?: string };
/**
 * Serves for pictures and videos alike. The promise stays pending until a test settles it through
 * `mockPhone.capture`, which always belongs to the latest call.
 */
const mockCapture = jest.fn(() => new Promise((resolve, reject) => (mockPhone.capture = { resolve, reject })));

jest.mock('@/platform/camera', () => ({
  CameraView: (view: CameraProps) => {
    mockPhone.view = view;
    const handle = { takePicture: mockCapture, record: mockCapture, stopRecording() {} };
    // Fills the ref that `Camera` passes down; without a handle, `useShutter` would ignore each
    // press.
    jest.requireActual('react').useImperativeHandle(view.ref, () => handle);
  },
}));
jest.mock('@/platform/permissions', () => {
  // Grants each permission except the one named in `refused`.
  const answer = async (permission: string) => permission !== mockPhone.refused;
  return { readPermission: answer, requestSystemPermission: answer };
});
jest.mock('@/platform/dialogs');

const onCapture = jest.fn();

/** Toggles the camera, so that a second call to close it would open it again. */
function Host() {
  const [visible, setVisible] = useState(true);
  const toggle = () => setVisible((before) => !before);
  return (
    <>
      <Button text="Open" onPress={toggle} />
      <ModalCamera visible={visible} onToggleModal={toggle} onChangeAttachment={onCapture} />
    </>
  );
}

const button = (name: string | RegExp) => screen.getByRole('button', { name });
/**
 * The label changes while a video is recorded, so the pattern matches both of its forms.
 */
const shutter = () => button(/une photo|Arrêter/);
const isOpen = () => screen.queryByRole('button', { name: 'Fermer' }) !== null;
/**
 * Runs an event that doesn't come from a touch, and lets React finish the updates that follow from
 * it.
 */
const trigger = (event: () => void) => act(async () => event());

async function open(refused?: string) {
  mockPhone.refused = refused;
  await render(<Host />);
  // Without the camera permission no camera view is drawn, so there is nothing that could become
  // ready.
  if (refused !== 'camera') await trigger(mockPhone.view.onReady);
}

/**
 * Releasing the button doesn't end the fake recording, as `stopRecording` is empty here. The
 * recording ends when the promise resolves with the given length.
 */
async function recordVideo(seconds: number) {
  await fireEvent(shutter(), 'longPress');
  await fireEvent(shutter(), 'pressOut');
  await trigger(() => mockPhone.capture.resolve({ uri: 'file:///raw.mov', seconds }));
}

beforeEach(() => {
  jest.useFakeTimers();
  // Forgets the recorded calls but keeps the implementation of `mockCapture`.
  jest.clearAllMocks();
});

test('a double tap takes one picture with the chosen zoom and light; when it opens again, the camera only keeps the side', async () => {
  await open();
  await fireEvent.press(button('Changer de caméra'));
  await fireEvent.press(button('Allumer le flash'));
  await fireEvent(screen.getByLabelText('Zoom'), 'valueChange', 0.5);
  await fireEvent.press(shutter());
  // The first capture is still pending here, so the second tap must be ignored.
  await fireEvent.press(shutter());
  expect(mockCapture).toHaveBeenCalledTimes(1);
  expect(mockPhone.view).toMatchObject({ zoom: 0.5, light: 'torch' });

  await trigger(() => mockPhone.capture.resolve({ uri: 'file:///photo.jpg' }));
  expect(onCapture.mock.calls).toEqual([[{ uri: 'file:///photo.jpg', name: 'Image' }]]);
  expect(isOpen()).toBe(false);

  // The zoom and the light are back at their defaults, while the side chosen before the picture
  // remains.
  await fireEvent.press(button('Open'));
  expect(mockPhone.view).toMatchObject({ zoom: 0, light: 'off', side: 'front' });
});

test.each(['press', 'longPress'])(
  'a camera that is closed after a %s stays closed and drops the capture',
  async (event) => {
    await open();
    await fireEvent(shutter(), event);
    await fireEvent.press(button('Fermer'));
    // The capture ends only after the camera has closed. If it were still handled, `onToggleModal`
    // would run a second time and `Host` would open the camera again.
    await trigger(() => mockPhone.capture.resolve({ uri: 'file:///late', seconds: 5 }));
    await advanceTime(2000);
    expect(isOpen()).toBe(false);
    expect(onCapture).not.toHaveBeenCalled();
  },
);

test('a video of less than two seconds is dropped, a longer one is passed on', async () => {
  await open();
  await recordVideo(1.9);
  // Holds as long as `device.os` isn't `android`, where a video that is too short closes the
  // camera too.
  expect(isOpen()).toBe(true);
  await recordVideo(2);
  expect(isOpen()).toBe(false);
  expect(onCapture.mock.calls).toEqual([[{ name: 'Video', uri: 'file:///raw.mov', seconds: 2 }]]);
});

test('without the permission, the camera shows a message and can be closed', async () => {
  await open('camera');
  expect(screen.getByText('No access to camera')).toBeTruthy();
  expect(isOpen()).toBe(true);
});

test('a video that fails since the microphone is not allowed shows an alert', async () => {
  await open('cameraMicrophone');
  await fireEvent(shutter(), 'longPress');
  // The error itself isn't examined: after a failed video, `useShutter` reads the microphone
  // permission and shows the alert only if that is missing.
  await trigger(() => mockPhone.capture.reject(new Error('Missing permission')));
  expect(showAlert).toHaveBeenCalledWith(
    'Autorisation requise',
    expect.stringMatching('microphone'),
    expect.anything(),
  );
});
