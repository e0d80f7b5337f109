import { useState } from 'react';
import { Camera, defaultLens } from '@/core/media/camera/Camera';
import type { MediaFile } from '@/platform/mediaFile';

type Props = {
  /** Receives the uncompressed picture. `onClose` is called next. */
  onPicture: (picture: MediaFile) => void;
  onClose: () => void;
};

/** A full-screen camera that takes one photo for a message. */
export function PickerCamera({ onPicture, onClose }: Props) {
  const [lens, setLens] = useState(defaultLens);
  const handOver = (picture: MediaFile) => {
    onPicture({ ...picture, mimeType: `image/${picture.extension}`, bytes: 0, seconds: 0 });
    onClose();
  };
  return <Camera lens={lens} onLens={setLens} onPicture={handOver} onClose={onClose} />;
}
