import { act, render, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { wait } from '../../tests/time';
import { type CameraHandle, CameraView } from './camera';
import { microphone, reportPlaying } from './audioSession';

const mockLens = { takePictureAsync: jest.fn(), recordAsync: jest.fn(), stopRecording: jest.fn(), zoom: 0 };
jest.mock('expo-camera', () => {
  const { useEffect, useImperativeHandle } = jest.requireActual<typeof import('react')>('react');
  return {
    CameraView: ({ ref, mode, zoom }: { ref: React.Ref<unknown>; mode: string; zoom: number }) => {
      useImperativeHandle(ref, () => mockLens, []);
      useEffect(() => void (mockLens.zoom = zoom), [zoom]);
      useEffect(() => void (mockLens.zoom = 0), [mode]); // as on iOS
      return null;
    },
  };
});
jest.mock('./mediaInfo', () => ({
  readMedia: async (uri: string) => ({ uri }),
  pictureSize: async () => ({ width: 1080, height: 1920 }),
}));

async function openCamera(zoom = 0) {
  const ref = createRef<CameraHandle>();
  const view = await render(<CameraView ref={ref} side="back" light="off" zoom={zoom} onReady={() => {}} />);
  return { camera: ref.current!, leave: view.unmount };
}

/** Simulates a camera that needs a moment to switch to video mode, and ignores a stop before that. */
function simulateSlowCamera() {
  let endRecording: ((video: object) => void) | undefined;
  mockLens.recordAsync
    .mockReset()
    .mockRejectedValueOnce({ code: 'ERR_CAMERA_OUTPUT_NOT_READY' })
    .mockImplementation(() => new Promise((resolve) => setTimeout(() => (endRecording = resolve), 100)));
  mockLens.stopRecording.mockReset().mockImplementation(() => endRecording?.({ uri: 'file:///film.mp4' }));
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
/** The first attempt to record is rejected, the second succeeds. */
const recordingBegins = () => waitFor(() => expect(mockLens.recordAsync).toHaveBeenCalledTimes(2));

/** Waits for the end of a recording. Returns the video or the error message. */
const outcome = (video: Promise<unknown>) =>
  act(async () => {
    const end = await video.catch((failure: Error) => failure.message);
    await wait();
    return end;
  });

test('a picture has its dimensions after rotation, not those that the camera returns', async () => {
  mockLens.takePictureAsync.mockResolvedValue({ uri: 'file:///photo.jpg', width: 1920, height: 1080 });
  const { camera } = await openCamera();
  expect(await camera.takePicture(0.5)).toMatchObject({ kind: 'image', width: 1080, height: 1920 });
});

test('a stop is repeated, since the camera ignores it while the recording is starting', async () => {
  simulateSlowCamera();
  const { camera } = await openCamera();
  const { video } = await startRecording(camera);
  await recordingBegins();
  camera.stopRecording();
  expect(await outcome(video)).toEqual({ uri: 'file:///film.mp4' });
});

test.each([0.5, 1])('a video keeps the zoom %d, which iOS loses when the mode changes', async (zoom) => {
  simulateSlowCamera();
  const { camera } = await openCamera(zoom);
  const { video } = await startRecording(camera);
  await recordingBegins();
  expect(mockLens.zoom).toBeCloseTo(zoom);
  expect(mockLens.zoom).toBeLessThanOrEqual(1); // more would crash the app
  camera.stopRecording();
  await outcome(video);
});

test('a recording that is stopped before it began rejects', async () => {
  simulateSlowCamera();
  const { camera } = await openCamera();
  const { video } = await startRecording(camera);
  camera.stopRecording();
  expect(await outcome(video)).toMatch('before it began');
  expect(mockLens.recordAsync).not.toHaveBeenCalled();
});

test('a recording pauses all players, and rejects if the camera closes', async () => {
  simulateSlowCamera();
  const { camera, leave } = await openCamera();
  const pause = jest.fn();
  reportPlaying(pause, true);
  const { video } = await startRecording(camera);
  await recordingBegins();
  expect(pause).toHaveBeenCalled();
  await leave();
  expect(await outcome(video)).toMatch('left');
  expect(microphone.isOpen()).toBe(false);
});
