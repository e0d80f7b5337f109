import { Image, Video } from 'react-native-compressor';

import { serialQueue } from '@/async/serialQueue';
import { deleteCopy } from './files';
import { longestSide } from './longestSide';
import { mediaFile } from './mediaFile';
import { pictureSize, readVideo } from './mediaInfo';
import { toFileUri } from './toFileUri';

/** Pictures tell no progress. */
export type Compression = { onProgress?: (fraction: number) => void; signal?: AbortSignal };

const SMALLEST_VIDEO = 10 * 1024 * 1024; // smaller ones stay as they are
const STUCK_MS = 60_000;
const LETTING_GO_MS = 5000;

/** Phones have one encoder for all. On Android, calling off one compression ends every other. */
const inTurn = serialQueue();

/** Gives the address of a smaller copy, or the same where there is none to be had. Rejects only when it is called off. */
export function compress(kind: 'image' | 'video', uri: string, options: Compression = {}): Promise<string> {
  const { signal } = options;
  return new Promise((resolve, reject) => {
    const callOff = () => reject(Object.assign(new Error('The compression was called off.'), { name: 'AbortError' }));
    if (signal?.aborted) return callOff();
    signal?.addEventListener('abort', callOff);
    void inTurn(kind, async () => {
      if (signal?.aborted) return uri;
      return kind === 'image' ? smallerPicture(uri) : smallerVideo(uri, options);
    })
      .catch(() => uri)
      .then(resolve)
      .finally(() => signal?.removeEventListener('abort', callOff));
  });
}

/** The library gives the file itself where it has made none, and no address at all where the phone has no room. */
const isCopy = (made: string, uri: string) => !!made && pathOf(made) !== pathOf(uri);
const pathOf = (uri: string) => decodeURIComponent(toFileUri(uri));

async function smallerPicture(uri: string): Promise<string> {
  const longest = longestSide(await pictureSize(uri)); // over one that it can't read, iOS ends the app
  const output = mediaFile(uri).mimeType === 'image/png' ? 'png' : 'jpg'; // a JPEG has no transparent parts
  const copy = await Image.compress(uri, { compressionMethod: 'auto', maxWidth: longest, maxHeight: longest, output });
  return isCopy(copy, uri) ? copy : uri;
}

async function smallerVideo(uri: string, options: Compression): Promise<string> {
  const original = await readVideo(uri); // over a file without a film, iOS ends the app
  if (original.size <= SMALLEST_VIDEO || options.signal?.aborted) return uri;
  const copy = await encode(uri, options).catch((failure: Error) => {
    if (options.signal?.aborted || !/cancelled/.test(failure.message)) throw failure;
    return encode(uri, options);
  });
  if (!isCopy(copy, uri)) return uri;
  // Android calls it a success, too, when it has written nothing or only a part.
  const made = await readVideo(copy).catch(() => null);
  if (made && made.size < original.size && made.duration > original.duration - 1) return copy;
  deleteCopy(copy);
  return uri;
}

/** Ends when the phone has let go of the video, also of one that is called off. */
function encode(uri: string, { onProgress, signal }: Compression): Promise<string> {
  return new Promise((resolve, reject) => {
    let id = '';
    let patience: ReturnType<typeof setTimeout> | undefined;
    const stop = () => Video.cancelCompression(id);
    const wait = (ms: number) => {
      clearTimeout(patience);
      patience = setTimeout(() => {
        stop();
        reject(new Error('The compression is stuck.'));
      }, ms);
    };
    const callOff = () => {
      stop();
      wait(LETTING_GO_MS); // Android doesn't always tell the end
    };
    const follow = (fraction: number) => {
      if (signal?.aborted) return;
      wait(STUCK_MS);
      onProgress?.(fraction);
    };
    signal?.addEventListener('abort', callOff);
    wait(STUCK_MS);
    Video.compress(uri, { compressionMethod: 'auto', getCancellationId: (given) => (id = given) }, follow)
      .then(resolve, reject)
      .finally(() => {
        clearTimeout(patience);
        signal?.removeEventListener('abort', callOff);
      });
  });
}
