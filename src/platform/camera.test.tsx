import { act, render, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { wait } from '../../tests/time';

import { type CameraHandle, CameraView } from './camera';
import { microphone, reportPlaying } from './microphone';

const mockLens = { takePictureAsync: jest.fn(), recordAsync: jest.fn(), stopRecording: jest.fn() };
jest.mock('expo-camera', () => {
  const { useImperativeHandle } = jest.requireActual<typeof import('react')>('react');
  return {
    CameraView: ({ ref }: { ref: React.Ref<unknown> }) => {
      useImperativeHandle(ref, () => mockLens, []);
      return null;
    },
  };
});
jest.mock('./mediaInfo', () => ({
  readMedia: async (uri: string) => ({ uri }),
  pictureSize: async () => ({ width: 1080, height: 1920 }),
}));

async function openCamera() {
  const ref = createRef<CameraHandle>();
  const view = await render(<CameraView ref={ref} side="back" light="off" zoom={0} onReady={() => {}} />);
  return { camera: ref.current!, leave: view.unmount };
}
/** A phone that films once it has changed over, and only hears a stop that comes after that. */
function phone() {
  let end: ((film: object) => void) | undefined;
  mockLens.recordAsync
    .mockReset()
    .mockRejectedValueOnce({ code: 'ERR_CAMERA_OUTPUT_NOT_READY' })
    .mockImplementation(() => new Promise((resolve) => setTimeout(() => (end = resolve), 100)));
  mockLens.stopRecording.mockReset().mockImplementation(() => end?.({ uri: 'file:///film.mp4' }));
}
/** In an object, so that it isn't waited for. */
async function film(camera: CameraHandle) {
  let video = Promise.resolve<unknown>(null);
  await act(async () => void (video = camera.record()));
  video.catch(() => {});
  return { video };
}
const filming = () => waitFor(() => expect(mockLens.recordAsync).toHaveBeenCalledTimes(2));
/** How a recording ended, and everything that follows from it. */
const outcome = (video: Promise<unknown>) =>
  act(async () => {
    const end = await video.catch((failure: Error) => failure.message);
    await wait();
    return end;
  });

test('an upright picture has the size that it is seen in, not that of the lens', async () => {
  mockLens.takePictureAsync.mockResolvedValue({ uri: 'file:///photo.jpg', width: 1920, height: 1080 });
  const { camera } = await openCamera();
  expect(await camera.takePicture(0.5)).toMatchObject({ kind: 'image', width: 1080, height: 1920 });
});

test('a recording ends with a stop, also with one that comes while it begins', async () => {
  phone();
  const { camera } = await openCamera();
  const { video } = await film(camera);
  await filming();
  camera.stopRecording();
  expect(await outcome(video)).toEqual({ uri: 'file:///film.mp4' });
});

test('a stop before the recording has begun, and leaving in the middle of it, reject; players rest meanwhile', async () => {
  phone();
  const { camera, leave } = await openCamera();
  const early = await film(camera);
  camera.stopRecording();
  expect(await outcome(early.video)).toMatch('before it began');
  expect(mockLens.recordAsync).not.toHaveBeenCalled();

  const pause = jest.fn();
  reportPlaying(pause, true);
  const left = await film(camera);
  await filming();
  expect(pause).toHaveBeenCalled();
  await leave();
  expect(await outcome(left.video)).toMatch('left');
  expect(microphone.isOpen()).toBe(false);
});
