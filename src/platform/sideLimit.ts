const USUAL_SIDE = 1280;
/** The width of very long pictures, such as screenshots of a whole page, so that their text stays readable. */
const READABLE_WIDTH = 768;
/** The longest side that all phones can display. */
const MAX_SIDE = 4096;

/** The limit in pixels for the longest side of a compressed picture. */
export function sideLimit({ width, height }: { width: number; height: number }): number {
  const aspectRatio = Math.max(width, height) / Math.min(width, height);
  return aspectRatio > 2.5 ? Math.min(Math.round(READABLE_WIDTH * aspectRatio), MAX_SIDE) : USUAL_SIDE;
}
