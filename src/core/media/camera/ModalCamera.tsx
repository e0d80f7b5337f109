import { useState } from 'react';
import { device } from '@/platform/device';
import type { MediaFile } from '@/platform/mediaFile';
import { Camera, defaultCameraSettings } from './Camera';

type Props = {
  visible: boolean;
  /** Closes the camera. Called once per opening. */
  onToggleModal: () => void;
  onChangeAttachment: (capture: MediaFile) => void;
};

/** Shorter videos are dropped. The camera then stays open on iOS, and closes on Android. */
const MIN_VIDEO_SECONDS = 2;

/** Takes one picture or video. It is compressed later, when it is sent. */
export function ModalCamera({ visible, onToggleModal, onChangeAttachment }: Props) {
  const [settings, setSettings] = useState(defaultCameraSettings);

  const onPicture = (picture: MediaFile) => {
    setSettings(({ side }) => ({ ...defaultCameraSettings, side })); // the zoom and the light are for one picture
    onChangeAttachment({ ...picture, name: 'Image' });
    onToggleModal();
  };

  const onVideo = (video: MediaFile) => {
    const isLongEnough = (video.seconds ?? 0) >= MIN_VIDEO_SECONDS;
    if (isLongEnough) onChangeAttachment({ ...video, name: 'Video' });
    if (isLongEnough || device.os === 'android') onToggleModal();
  };

  if (!visible) return null;
  return (
    <Camera
      settings={settings}
      onSettingsChange={setSettings}
      onPicture={onPicture}
      onVideo={onVideo}
      onClose={onToggleModal}
    />
  );
}
