import { durationLabel } from '@/core/media/tiles/durationLabel';

/** As on a tile, but a full minute reads 1:00. */
export const videoLength = (seconds: number | null | undefined) =>
  durationLabel(seconds)?.replace(/^01:00$/, '1:00') ?? null;
