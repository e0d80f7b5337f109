import { getThumbnailAsync } from 'expo-video-thumbnails';
import { Image } from 'react-native';
import { createVideoThumbnail, getVideoMetaData } from 'react-native-compressor';

import { withTimeout } from '@/async/withTimeout';
import { serialQueue } from '@/async/serialQueue';
import { device } from './device';
import { encoded, fileSize } from './files';
import { isRemote } from './isRemote';
import { type MediaFile, mediaFile } from './mediaFile';
import { openSound } from './sound';
import { toFileUri } from './toFileUri';

const READING_MS = 10_000;

/** In pixels, also of a remote picture. Rejects when the phone can't read it. */
export async function pictureSize(uri: string): Promise<{ width: number; height: number }> {
  const { width, height } = await Image.getSize(uri);
  if (!width || !height) throw new Error('The picture can not be read.'); // iOS tells of 0 pixels instead
  return { width, height };
}

/** Seconds, bytes and the pixels of the lens. iOS never answers for a file without a film that it can read. */
export const readVideo = (uri: string) => withTimeout(READING_MS, getVideoMetaData(uri));

/** What a local video or sound is: pixels, seconds, bytes. */
export async function readMedia(uri: string): Promise<MediaFile> {
  const file = mediaFile(uri);
  if (file.kind === 'audio') return { ...file, bytes: await fileSize(uri), seconds: await soundSeconds(uri) };

  const [{ size, duration, width, height }, still] = await Promise.all([readVideo(uri), getThumbnailAsync(uri)]);
  // The video's own pixels are those of the lens: a phone held upright films lying pictures and notes the turn beside.
  const turned = width > height !== still.width > still.height;
  const pixels = turned ? { width: height, height: width } : { width, height };
  return { ...file, ...pixels, bytes: size, seconds: duration, still: still.uri };
}

/** An iPhone's compressor ends the app over an address that isn't written by the rules. */
function strictAddress(uri: string): string {
  const { origin, pathname, search } = new URL(uri);
  return encoded(origin + pathname + search);
}

const inTurn = serialQueue();

/** A picture of a video, also of a remote one. The signal tells that nobody waits for it any more. */
export async function videoStill(
  uri: string,
  { atMs = 0, quality = 1, signal }: { atMs?: number; quality?: number; signal?: AbortSignal } = {},
): Promise<string> {
  const make = async () => {
    if (signal?.aborted) throw new Error('Nobody waits for this still.');
    return (await getThumbnailAsync(uri, { time: atMs, quality })).uri;
  };
  if (device.os !== 'ios' || !isRemote(uri)) return make();
  // There this library holds up pickers, recorders and all that the phone stores until a remote video has come. The
  // other knows only the first picture.
  return atMs ? inTurn('remote', make) : toFileUri((await createVideoThumbnail(strictAddress(uri))).path);
}

/** It needs a player only for a moment. */
export async function soundSeconds(uri: string): Promise<number> {
  const sound = openSound(uri);
  const length = new Promise<number>((resolve, reject) =>
    sound.onStatus(({ loaded, failed, lengthMs }) => {
      if (failed) reject(new Error('The sound can not be read.'));
      else if (loaded && lengthMs > 0) resolve(lengthMs / 1000);
    }),
  );
  return withTimeout(READING_MS, length).finally(sound.release);
}
