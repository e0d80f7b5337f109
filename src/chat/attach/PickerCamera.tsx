import { useState } from 'react';
import { Camera, defaultCameraSettings } from '@/core/media/camera/Camera';
import type { MediaFile } from '@/platform/mediaFile';

type Props = {
  /** Receives the uncompressed picture. `onClose` is called next. */
  onPicture: (picture: MediaFile) => void;
  onClose: () => void;
};

/** A full-screen camera that takes one photo for a message. */
export function PickerCamera({ onPicture, onClose }: Props) {
  const [settings, setSettings] = useState(defaultCameraSettings);
  const handOver = (picture: MediaFile) => {
    onPicture({ ...picture, mimeType: `image/${picture.extension}`, bytes: 0, seconds: 0 });
    onClose();
  };
  return <Camera settings={settings} onSettingsChange={setSettings} onPicture={handOver} onClose={onClose} />;
}
