import { useState } from 'react';
import { device } from '@/platform/device';
import type { MediaFile } from '@/platform/mediaFile';
import { Camera, plainLens } from './Camera';
import { VideoCompression } from './VideoCompression';

type Props = {
  visible: boolean;
  /** Closes it. Called once for each opening. */
  onToggleModal: () => void;
  /** A video arrives after the camera has closed, when it is compressed. */
  onChangeAttachment: (capture: MediaFile) => void;
  /** The host has room for several: a later capture doesn't overtake a video that is still being compressed. */
  keepsAll?: boolean;
};

const SHORTEST_VIDEO_SECONDS = 2;

/** Takes one picture or one video, ready to be sent. It stays in its host while hidden, to finish a video. */
export function ModalCamera({ visible, onToggleModal, onChangeAttachment, keepsAll = false }: Props) {
  const [lens, setLens] = useState(plainLens);
  const [recorded, setRecorded] = useState<MediaFile[]>([]);

  const kept = (earlier: MediaFile[]) => (keepsAll ? earlier : []);

  const onPicture = (picture: MediaFile) => {
    setLens(({ side }) => ({ ...plainLens, side }));
    setRecorded(kept);
    onChangeAttachment({ ...picture, name: 'Image' });
    onToggleModal();
  };

  const onVideo = (video: MediaFile) => {
    const isLongEnough = (video.seconds ?? 0) >= SHORTEST_VIDEO_SECONDS;
    if (isLongEnough) setRecorded((earlier) => [...kept(earlier), { ...video, name: 'Video' }]);
    if (isLongEnough || device.os === 'android') onToggleModal();
  };

  const onCompressed = (video: MediaFile, smaller: MediaFile) => {
    setRecorded((all) => all.filter((other) => other !== video));
    onChangeAttachment(smaller);
  };

  return (
    <>
      {visible && (
        <Camera lens={lens} onLens={setLens} onPicture={onPicture} onVideo={onVideo} onClose={onToggleModal} />
      )}
      {recorded.map((video) => (
        <VideoCompression key={video.uri} video={video} onDone={(smaller) => onCompressed(video, smaller)} />
      ))}
    </>
  );
}
