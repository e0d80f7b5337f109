import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { PlayButton } from '@/core/media/tiles/PlayButton';
import { useVideoThumbnail } from '@/core/media/tiles/useVideoThumbnail';
import { VideoViewer } from '@/core/media/viewer/VideoViewer';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { storage } from '@/core/storage/storage';
import { color } from '@/core/theme/color';
import { radius } from '@/core/theme/size';
import { Picture } from '@/core/ui/Picture';
import { TouchArea } from '@/core/ui/TouchArea';
import { lengthLabel, type MessageFile } from './content';

const FULL_QUALITY = 1;

type Props = { file: MessageFile; side: number };

/** A video in a bubble. It plays in a viewer above the conversation. */
export function MessageVideoTile({ file, side }: Props) {
  const { thumbnail } = useVideoThumbnail(file.attach_url, file.attach_thumbnail, { quality: FULL_QUALITY });
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <VideoTile file={file} side={side} thumbnail={thumbnail} onPlay={() => setOpen(true)} />
      {isOpen && <VideoViewer uri={file.attach_url} onClose={() => setOpen(false)} />}
    </>
  );
}

/** A video that plays on its own screen. If the app has to create the thumbnail, the thumbnail is stored. */
export function Preview({ file, side }: Props) {
  const { navigate } = useAppNavigation();
  const { attach_url, attach_thumbnail, attach_height, attach_duration } = file;
  const available = attach_thumbnail || storage.videoPreview(attach_url).get();
  const { thumbnail } = useVideoThumbnail(attach_url, available, { quality: FULL_QUALITY });

  useEffect(() => {
    if (thumbnail && !available) storage.videoPreview(attach_url).set(thumbnail);
  }, [attach_url, available, thumbnail]);

  const play = () =>
    navigate('MessageVideo', {
      video_uri: attach_url,
      video_height: attach_height ?? 0,
      video_thumbnail: thumbnail,
      video_duration: attach_duration,
    });
  return <VideoTile file={file} side={side} thumbnail={thumbnail} onPlay={play} />;
}

function VideoTile({ file, side, thumbnail, onPlay }: Props & { thumbnail: string | null; onPlay: () => void }) {
  return (
    <TouchArea onPress={onPlay} style={[styles.tile, { width: side, height: side }]}>
      {thumbnail && <Picture uri={thumbnail} label="" ratio={1} style={styles.thumbnail} />}
      <PlayButton duration={lengthLabel(file.attach_duration)} onPress={onPlay} />
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.card,
    overflow: 'hidden',
    backgroundColor: color.black,
  },
  thumbnail: { position: 'absolute', backgroundColor: color.black },
});
