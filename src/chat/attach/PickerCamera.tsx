import { useState } from 'react';
import { Camera, plainLens } from '@/core/media/camera/Camera';
import type { MediaFile } from '@/platform/mediaFile';

type Props = {
  /** Not compressed yet. `onClose` follows. */
  onPicture: (picture: MediaFile) => void;
  onClose: () => void;
};

/** Takes one photo for a message. It covers the whole screen for as long as it is drawn. */
export function PickerCamera({ onPicture, onClose }: Props) {
  const [lens, setLens] = useState(plainLens);
  const handOver = (picture: MediaFile) => {
    onPicture({ ...picture, mimeType: `image/${picture.extension}`, bytes: 0, seconds: 0 });
    onClose();
  };
  return <Camera lens={lens} onLens={setLens} onPicture={handOver} onClose={onClose} />;
}
