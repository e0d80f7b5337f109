import { durationLabel } from '@/core/media/tiles/durationLabel';

/** The same label as on a tile, but "1:00" instead of "01:00". */
export const videoLength = (seconds: number | null | undefined) =>
  durationLabel(seconds)?.replace(/^01:00$/, '1:00') ?? null;
