import { useEffect, useState } from 'react';
import { fileCache } from '@/platform/files';
import { videoStill } from '@/platform/mediaInfo';
import { retry } from '../../api/retry';

const ROUGH = 0.1;

/** Reads the video from its local copy if there is one, otherwise over the network. */
async function makeStill(video: string, quality: number, atMs: number, signal: AbortSignal): Promise<string> {
  const copy = await fileCache.find(video).catch(() => null);
  const stillOf = (uri: string) =>
    videoStill(uri, { quality, atMs, signal }).catch((failure) => {
      if (!atMs || signal.aborted) throw failure;
      return videoStill(uri, { quality }); // it is shorter
    });
  const ofCopy = copy && (await stillOf(copy).catch(() => null));
  return ofCopy || retry(() => stillOf(video), { signal });
}

/** The thumbnail of a video: the server's, otherwise one created on the phone, otherwise none. */
export function useVideoStill(
  video: string | null | undefined,
  thumbnail: string | null | undefined,
  { quality = ROUGH, atMs = 0 } = {},
) {
  const [made, setMade] = useState<{ of: string; still: string | null }>();
  const wanted = thumbnail ? null : video;

  useEffect(() => {
    if (!wanted) return;
    const life = new AbortController();
    void makeStill(wanted, quality, atMs, life.signal)
      .catch(() => null)
      .then((still) => !life.signal.aborted && setMade({ of: wanted, still }));
    return () => life.abort();
  }, [wanted, quality, atMs]);

  if (!wanted) return { still: thumbnail || null, isMaking: false };
  return made?.of === wanted ? { still: made.still, isMaking: false } : { still: null, isMaking: true };
}
