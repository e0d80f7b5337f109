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
};

const SHORTEST_VIDEO_SECONDS = 2;

/** Takes one picture or one video, ready to be sent. It stays in its host while hidden, to finish a video. */
export function ModalCamera({ visible, onToggleModal, onChangeAttachment }: Props) {
  const [lens, setLens] = useState(plainLens);
  const [recorded, setRecorded] = useState<MediaFile | null>(null);

  const handOver = (capture: MediaFile) => {
    setRecorded(null); // an earlier video that is still being compressed is overtaken
    onChangeAttachment(capture);
  };

  const onPicture = (picture: MediaFile) => {
    setLens(({ side }) => ({ ...plainLens, side }));
    handOver({ ...picture, name: 'Image' });
    onToggleModal();
  };

  const onVideo = (video: MediaFile) => {
    const isLongEnough = (video.seconds ?? 0) >= SHORTEST_VIDEO_SECONDS;
    if (isLongEnough) setRecorded({ ...video, name: 'Video' });
    if (isLongEnough || device.os === 'android') onToggleModal();
  };

  return (
    <>
      {visible && (
        <Camera lens={lens} onLens={setLens} onPicture={onPicture} onVideo={onVideo} onClose={onToggleModal} />
      )}
      {recorded && <VideoCompression key={recorded.uri} video={recorded} onDone={handOver} />}
    </>
  );
}
