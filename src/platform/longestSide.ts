const USUAL = 1280;
/** What is longer than any screen, such as a screenshot of a whole page, keeps so much of its width. */
const READABLE = 768;
/** Some cheap phones draw nothing that is longer. */
const DRAWABLE = 4096;

/** Of the smaller copy of a picture, in points. */
export function longestSide({ width, height }: { width: number; height: number }): number {
  const slimness = Math.max(width, height) / Math.min(width, height);
  return slimness > 2.5 ? Math.min(Math.round(READABLE * slimness), DRAWABLE) : USUAL;
}
