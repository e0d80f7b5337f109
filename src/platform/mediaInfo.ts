import { getThumbnailAsync } from 'expo-video-thumbnails';
import { Image } from 'react-native';
import { getVideoMetaData } from 'react-native-compressor';

import { fileSize } from './files';
import { type MediaFile, mediaFile } from './mediaFile';
import { openSound } from './sound';

/** In pixels, also of a remote picture. */
export async function pictureSize(uri: string): Promise<{ width: number; height: number }> {
  const { width, height } = await Image.getSize(uri);
  return { width, height };
}

/** What a local video or sound is: pixels, seconds, bytes. */
export async function readMedia(uri: string): Promise<MediaFile> {
  const file = mediaFile(uri);
  if (file.kind === 'audio') return { ...file, bytes: await fileSize(uri), seconds: await soundSeconds(uri) };

  const [{ size, duration, width, height }, still] = await Promise.all([getVideoMetaData(uri), getThumbnailAsync(uri)]);
  // The video's own pixels are those of the lens: a phone held upright films lying pictures and notes the turn beside.
  const turned = width > height !== still.width > still.height;
  const pixels = turned ? { width: height, height: width } : { width, height };
  return { ...file, ...pixels, bytes: size, seconds: duration, still: still.uri };
}

/** A picture of a video, also of a remote one. */
export async function videoStill(uri: string, options: { atMs?: number; quality?: number } = {}): Promise<string> {
  return (await getThumbnailAsync(uri, { time: options.atMs ?? 0, quality: options.quality ?? 1 })).uri;
}

/** It needs a player only for a moment. */
export function soundSeconds(uri: string): Promise<number> {
  return new Promise((resolve, reject) => {
    const sound = openSound(uri);
    const end = (result: () => void) => {
      clearTimeout(timer);
      sound.release();
      result();
    };
    const fail = () => end(() => reject(new Error('The sound can not be read.')));
    const timer = setTimeout(fail, 10_000);
    sound.onStatus(({ loaded, failed, lengthMs }) => {
      if (failed) fail();
      else if (loaded && lengthMs > 0) end(() => resolve(lengthMs / 1000));
    });
  });
}
