import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import type { CameraProps } from '@/platform/camera';
import { showAlert } from '@/platform/dialogs';
import { advanceTime } from '../../../../tests/time';
import { Button } from '../../ui/Button';
import { ModalCamera } from './ModalCamera';

type Work = { resolve: (result: unknown) => void; reject: (failure: Error) => void };
const mockPhone = {} as { view: CameraProps; capture: Work; refused?: string };
const mockCapture = jest.fn(() => new Promise((resolve, reject) => (mockPhone.capture = { resolve, reject })));

jest.mock('@/platform/camera', () => ({
  CameraView: (view: CameraProps) => {
    mockPhone.view = view;
    const handle = { takePicture: mockCapture, record: mockCapture, stopRecording() {} };
    jest.requireActual('react').useImperativeHandle(view.ref, () => handle);
  },
}));
jest.mock('@/platform/permissions', () => {
  const answer = async (permission: string) => permission !== mockPhone.refused;
  return { readPermission: answer, requestSystemPermission: answer };
});
jest.mock('@/platform/dialogs');
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ top: 0, bottom: 0 }) }));

const onCapture = jest.fn();

/** Flips its flag, so a second call to close would open the camera again. */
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
const shutter = () => button(/une photo|Arrêter/);
const isOpen = () => screen.queryByRole('button', { name: 'Fermer' }) !== null;
const happen = (event: () => void) => act(async () => event());

async function open(refused?: string) {
  mockPhone.refused = refused;
  await render(<Host />);
  if (refused !== 'camera') await happen(mockPhone.view.onReady);
}

async function film(seconds: number) {
  await fireEvent(shutter(), 'longPress');
  await fireEvent(shutter(), 'pressOut');
  await happen(() => mockPhone.capture.resolve({ uri: 'file:///raw.mov', seconds }));
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
});

test('one picture is taken with the zoom and light that are seen; the next opening has neither, but the side', async () => {
  await open();
  await fireEvent.press(button('Changer de caméra'));
  await fireEvent.press(button('Allumer le flash'));
  await fireEvent(screen.getByLabelText('Zoom'), 'valueChange', 0.5);
  await fireEvent.press(shutter());
  await fireEvent.press(shutter());
  expect(mockCapture).toHaveBeenCalledTimes(1);
  expect(mockPhone.view).toMatchObject({ zoom: 0.5, light: 'torch' });

  await happen(() => mockPhone.capture.resolve({ uri: 'file:///photo.jpg' }));
  expect(onCapture.mock.calls).toEqual([[{ uri: 'file:///photo.jpg', name: 'Image' }]]);
  expect(isOpen()).toBe(false);

  await fireEvent.press(button('Open'));
  expect(mockPhone.view).toMatchObject({ zoom: 0, light: 'off', side: 'front' });
});

test.each(['press', 'longPress'])('closed after a %s, it stays closed and hands nothing over', async (event) => {
  await open();
  await fireEvent(shutter(), event);
  await fireEvent.press(button('Fermer'));
  await happen(() => mockPhone.capture.resolve({ uri: 'file:///late', seconds: 5 }));
  await advanceTime(2000);
  expect(isOpen()).toBe(false);
  expect(onCapture).not.toHaveBeenCalled();
});

test('a short video is dropped, a longer one handed over at once', async () => {
  await open();
  await film(1.9);
  expect(isOpen()).toBe(true);
  await film(2);
  expect(isOpen()).toBe(false);
  expect(onCapture.mock.calls).toEqual([[{ name: 'Video', uri: 'file:///raw.mov', seconds: 2 }]]);
});

test('a refused camera says so and can be closed', async () => {
  await open('camera');
  expect(screen.getByText('No access to camera')).toBeTruthy();
  expect(isOpen()).toBe(true);
});

test('a video that fails for want of the microphone says so', async () => {
  await open('cameraMicrophone');
  await fireEvent(shutter(), 'longPress');
  await happen(() => mockPhone.capture.reject(new Error('Missing permission')));
  expect(showAlert).toHaveBeenCalledWith(
    'Autorisation requise',
    expect.stringMatching('microphone'),
    expect.anything(),
  );
});
