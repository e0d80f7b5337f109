const USUAL = 1280;
/** The width of very long pictures, such as screenshots of a whole page, so that their text stays readable. */
const READABLE = 768;
/** The longest side that all phones can display. */
const DRAWABLE = 4096;

/** The longest side of a compressed picture, in pixels. */
export function longestSide({ width, height }: { width: number; height: number }): number {
  const slimness = Math.max(width, height) / Math.min(width, height);
  return slimness > 2.5 ? Math.min(Math.round(READABLE * slimness), DRAWABLE) : USUAL;
}
