import { act, render, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { wait } from '../../tests/time';
import { type CameraHandle, CameraView } from './camera';
import { microphone, reportPlaying } from './audioSession';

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

/** Simulates a camera that needs a moment to switch to video mode, and ignores a stop before that. */
function simulateCamera() {
  let end: ((video: object) => void) | undefined;
  mockLens.recordAsync
    .mockReset()
    .mockRejectedValueOnce({ code: 'ERR_CAMERA_OUTPUT_NOT_READY' })
    .mockImplementation(() => new Promise((resolve) => setTimeout(() => (end = resolve), 100)));
  mockLens.stopRecording.mockReset().mockImplementation(() => end?.({ uri: 'file:///film.mp4' }));
}

/**
 * Starts a recording. The promise of its video is in an object, since `await` would otherwise wait for the video too.
 */
async function startRecording(camera: CameraHandle) {
  let video = Promise.resolve<unknown>(null);
  await act(async () => void (video = camera.record()));
  video.catch(() => {});
  return { video };
}
const recordingBegins = () => waitFor(() => expect(mockLens.recordAsync).toHaveBeenCalledTimes(2));

/** Waits for the end of a recording. Returns the video or the error message. */
const outcome = (video: Promise<unknown>) =>
  act(async () => {
    const end = await video.catch((failure: Error) => failure.message);
    await wait();
    return end;
  });

test('an upright picture has its dimensions after rotation', async () => {
  mockLens.takePictureAsync.mockResolvedValue({ uri: 'file:///photo.jpg', width: 1920, height: 1080 });
  const { camera } = await openCamera();
  expect(await camera.takePicture(0.5)).toMatchObject({ kind: 'image', width: 1080, height: 1920 });
});

test('a recording ends at a stop, also if the camera has ignored the first one', async () => {
  simulateCamera();
  const { camera } = await openCamera();
  const { video } = await startRecording(camera);
  await recordingBegins();
  camera.stopRecording();
  expect(await outcome(video)).toEqual({ uri: 'file:///film.mp4' });
});

test('a recording rejects if it is stopped before it began or if the camera closes, and pauses all players', async () => {
  simulateCamera();
  const { camera, leave } = await openCamera();
  const early = await startRecording(camera);
  camera.stopRecording();
  expect(await outcome(early.video)).toMatch('before it began');
  expect(mockLens.recordAsync).not.toHaveBeenCalled();

  const pause = jest.fn();
  reportPlaying(pause, true);
  const left = await startRecording(camera);
  await recordingBegins();
  expect(pause).toHaveBeenCalled();
  await leave();
  expect(await outcome(left.video)).toMatch('left');
  expect(microphone.isOpen()).toBe(false);
});
