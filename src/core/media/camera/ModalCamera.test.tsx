import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import type { CameraProps } from '@/platform/camera';
import type { Compression } from '@/platform/compressor';
import { showAlert } from '@/platform/dialogs';
import { Button } from '../../ui/Button';
import { ModalCamera } from './ModalCamera';

type Work = { resolve: (result: unknown) => void; reject: (failure: Error) => void };
const mockPhone = {} as { view: CameraProps; capture: Work; compression: Work & Compression; refused?: string };
const mockCapture = jest.fn(() => new Promise((resolve, reject) => (mockPhone.capture = { resolve, reject })));

jest.mock('@/platform/camera', () => ({
  CameraView: (view: CameraProps) => {
    mockPhone.view = view;
    const handle = { takePicture: mockCapture, record: mockCapture, stopRecording() {} };
    jest.requireActual('react').useImperativeHandle(view.ref, () => handle);
  },
}));
jest.mock('@/platform/compressor', () => ({
  compress: (_kind: string, _uri: string, options: Compression) =>
    new Promise((resolve, reject) => (mockPhone.compression = { resolve, reject, ...options })),
}));
jest.mock('@/platform/permissions', () => {
  const answer = async (permission: string) => permission !== mockPhone.refused;
  return { readPermission: answer, askPermission: answer };
});
jest.mock('@/platform/dialogs');
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ top: 0, bottom: 0 }) }));

const onCapture = jest.fn();

/** Flips its flag, so a second call to close would open the camera again. */
function Host({ keepsAll = false }) {
  const [visible, setVisible] = useState(true);
  const toggle = () => setVisible((before) => !before);
  return (
    <>
      <Button text="Open" onPress={toggle} />
      <ModalCamera visible={visible} onToggleModal={toggle} onChangeAttachment={onCapture} keepsAll={keepsAll} />
    </>
  );
}

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const shutter = () => button(/une photo|Arrêter/);
const isOpen = () => screen.queryByRole('button', { name: 'Fermer' }) !== null;
const happen = (event: () => void) => act(async () => event());
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

async function open(refused?: string) {
  mockPhone.refused = refused;
  await render(<Host />);
  if (refused !== 'camera') await happen(mockPhone.view.onReady);
}

async function film(seconds: number, uri = 'file:///raw.mov') {
  await fireEvent(shutter(), 'longPress');
  await fireEvent(shutter(), 'pressOut');
  await happen(() => mockPhone.capture.resolve({ uri, seconds }));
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
  await pass(2000);
  expect(isOpen()).toBe(false);
  expect(onCapture).not.toHaveBeenCalled();
});

test('a short video is dropped; a longer one arrives when it is compressed', async () => {
  await open();
  await film(1.9);
  expect(isOpen()).toBe(true);
  await film(2);
  expect(isOpen()).toBe(false);
  await happen(() => mockPhone.compression.onProgress?.(0.426));
  expect(screen.getByText('42% compression...')).toBeTruthy();

  await happen(() => mockPhone.compression.resolve('file:///small.mp4'));
  expect(onCapture).toHaveBeenCalledTimes(1);
  expect(onCapture.mock.lastCall[0]).toMatchObject({ name: 'Video', uri: 'file:///small.mp4', extension: 'mp4' });
  expect(screen.queryByText(/compression/)).toBeNull();
});

test('a video that can not be compressed is not lost', async () => {
  await open();
  await film(30);
  await happen(() => mockPhone.compression.reject(new Error('No codec')));
  expect(onCapture.mock.lastCall[0].uri).toBe('file:///raw.mov');
});

test.each([false, true])(
  'a second video overtakes one that is being compressed, unless all are kept: %s',
  async (keepsAll) => {
    await render(<Host keepsAll={keepsAll} />);
    await happen(mockPhone.view.onReady);
    await film(30);
    const first = mockPhone.compression;
    await fireEvent.press(button('Open'));
    await happen(mockPhone.view.onReady);
    await film(30, 'file:///second.mov');
    await happen(() => first.resolve('file:///first.mp4'));
    await happen(() => mockPhone.compression.resolve('file:///second.mp4'));
    const arrived = onCapture.mock.calls.map(([{ uri }]) => uri);
    expect(arrived).toEqual(keepsAll ? ['file:///first.mp4', 'file:///second.mp4'] : ['file:///second.mp4']);
  },
);

test('a compression ends with its host', async () => {
  await open();
  await film(30);
  await screen.unmount();
  expect(mockPhone.compression.signal?.aborted).toBe(true);
  await happen(() => mockPhone.compression.reject(new Error('Called off')));
  expect(onCapture).not.toHaveBeenCalled();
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
