import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import type { CameraHandle } from '@/platform/camera';
import type { MediaFile } from '@/platform/mediaFile';
import { readPermission } from '@/platform/permissions';
import { showPermissionRequired } from '../showPermissionRequired';

export type Captures = {
  onPicture: (picture: MediaFile) => void;
  /** Without it, the camera only takes pictures. */
  onVideo?: (video: MediaFile) => void;
};

const QUALITY = 0.5;

/** Allows one capture at a time. A capture that fails, or ends after the camera has closed, is dropped. */
export function useShutter(camera: RefObject<CameraHandle | null>, { onPicture, onVideo }: Captures) {
  const [isRecording, setRecording] = useState(false);
  const [hasBegun, setBegun] = useState(false); // the phone needs a moment to switch to video mode
  const isBusy = useRef(false);
  const isOpen = useRef(true);
  // A layout effect, since its cleanup runs at once when the camera closes.
  useLayoutEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const stopRecording = useCallback(() => {
    setBegun(false); // hides the clock, although the video is still being saved
    camera.current?.stopRecording();
  }, [camera]);

  useEffect(() => {
    if (!isRecording) return;
    const subscription = AppState.addEventListener('change', (state) => state !== 'active' && stopRecording());
    return () => subscription.remove();
  }, [isRecording, stopRecording]);

  const takePicture = async () => {
    if (isBusy.current || !camera.current) return;
    isBusy.current = true;
    const picture = await camera.current.takePicture(QUALITY).catch(() => null);
    isBusy.current = false;
    if (picture && isOpen.current) onPicture(picture);
  };

  const record = async () => {
    if (isBusy.current || !camera.current) return;
    isBusy.current = true;
    setRecording(true);
    const video = await camera.current.record(() => setBegun(true)).catch(() => null);
    const mayUseMicrophone = video !== null || (await readPermission('cameraMicrophone').catch(() => true));
    isBusy.current = false;
    setRecording(false);
    setBegun(false);
    if (!isOpen.current) return;
    if (video) onVideo?.(video);
    else if (!mayUseMicrophone) showPermissionRequired('camera');
  };

  return {
    isRecording,
    hasBegun,
    handleTakePicture: () => void takePicture(),
    handleRecord: () => void record(),
    handleStopRecording: stopRecording,
  };
}
