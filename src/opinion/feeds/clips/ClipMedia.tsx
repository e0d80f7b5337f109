import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PlayButton } from '@/core/media/tiles/PlayButton';
import { VideoPlayer } from '@/core/media/viewer/VideoPlayer';
import type { OpinionRecord } from '@/core/records/opinions';
import { Picture, ratioOf } from '@/core/ui/Picture';
import { useInLanguage } from '@/i18n/i18n';
import { videoLength } from '../videoLength';

type Props = {
  opinion: OpinionRecord;
  width: number;
  height: number;
  /** Covers the media, but not the play button. */
  children: ReactNode;
};

/** A clip's picture or video in full width. It is cropped if it is higher than the page. */
export function ClipMedia({ opinion, width, height, children }: Props) {
  const { sond_type, sond_picture: mediaUri, sond_thumbnail, sond_width, sond_height, sond_duration } = opinion;
  const inLanguage = useInLanguage();
  const [measured, setMeasured] = useState<number>();
  const [isStarted, setStarted] = useState(false); // the video is loaded after a tap
  const isVideo = sond_type === 'video';
  if (!mediaUri || !(isVideo || sond_type === 'image')) return null;

  // The loaded picture has the correct ratio. The record may contain the size of a video before its rotation.
  const ratio = measured ?? ratioOf(sond_width, sond_height) ?? (isVideo ? 16 / 9 : 4 / 3);
  const isCropped = width / ratio > height;
  const thumbnail = isVideo ? sond_thumbnail : mediaUri;

  /** Ignores rounding differences of the downscaled picture: each new frame size would load the picture again. */
  function measure(loaded: { width: number; height: number }) {
    const actual = ratioOf(loaded.width, loaded.height);
    if (actual && Math.abs(actual / ratio - 1) > 0.01) setMeasured(actual);
  }

  return (
    <View style={styles.frame}>
      {!!thumbnail && (
        <Picture
          uri={thumbnail}
          label={isVideo ? '' : inLanguage('Photo', 'Picture')}
          ratio="fromStyle"
          contentPosition={{ top: '50%' }} // centred like the video, or the picture would move when the video starts
          priority="high"
          onLoad={({ source }) => measure(source)}
          style={[styles.thumbnail, { height: isCropped ? height : width / ratio }]}
        />
      )}
      {isVideo && isStarted && (
        <VideoPlayer uri={mediaUri} loop fit={isCropped ? 'cover' : 'contain'} rewindsWhenLeft style={styles.video} />
      )}
      {children}
      {isVideo && !isStarted && (
        <PlayButton size={35} duration={videoLength(sond_duration)} onPress={() => setStarted(true)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  thumbnail: { position: 'absolute' },
  video: { position: 'absolute', inset: 0, backgroundColor: '#00000066' },
});
