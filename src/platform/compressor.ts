import { Image, Video } from 'react-native-compressor';

export type Compression = { onProgress?: (fraction: number) => void; signal?: AbortSignal };

const smallestVideo = 10; // MB; smaller ones stay as they are

/** Gives the address of a smaller copy, or of the same file. Rejects as soon as it is called off. */
export function compress(kind: 'image' | 'video', uri: string, options: Compression = {}): Promise<string> {
  const { onProgress, signal } = options;
  return new Promise((resolve, reject) => {
    let video: string | undefined;
    const callOff = () => {
      if (video) Video.cancelCompression(video);
      reject(Object.assign(new Error('The compression was called off.'), { name: 'AbortError' }));
    };
    if (signal?.aborted) return callOff();
    signal?.addEventListener('abort', callOff);

    const work =
      kind === 'image'
        ? Image.compress(uri, { compressionMethod: 'auto' })
        : Video.compress(
            uri,
            {
              compressionMethod: 'auto',
              minimumFileSizeForCompress: smallestVideo,
              getCancellationId: (id) => (video = id),
            },
            onProgress,
          );
    work.then(resolve, reject).finally(() => signal?.removeEventListener('abort', callOff));
  });
}
