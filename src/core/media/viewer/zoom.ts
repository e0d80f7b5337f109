// These are worklets on the UI thread. They can only call functions that are defined above them.

export type Point = { x: number; y: number };
export type Size = { width: number; height: number };
/** A picture enlarged around its middle, which lies `x` and `y` off the middle of its page. */
export type Zoom = Point & { scale: number };
/** A picture of a size in pixels, fitted into a page of a size in points. */
export type Fit = { picture: Size; page: Size };

export const WHOLE: Zoom = { scale: 1, x: 0, y: 0 };
export const CLOSE_SCALE = 2.5;
const LARGEST_SCALE = 4;
const FLICK = 400; // points a second

export function clamp(value: number, least: number, most: number): number {
  'worklet';
  return Math.min(Math.max(value, least), most);
}

/** How far the picture can be moved each way before one of its edges comes into the page. */
export function leeway(scale: number, { picture, page }: Fit): Point {
  'worklet';
  const factor = scale * Math.min(page.width / picture.width, page.height / picture.height);
  return {
    x: Math.max(0, picture.width * factor - page.width) / 2,
    y: Math.max(0, picture.height * factor - page.height) / 2,
  };
}

export function bounded({ scale, x, y }: Zoom, fit: Fit): Zoom {
  'worklet';
  const most = leeway(scale, fit);
  return { scale, x: clamp(x, -most.x, most.x), y: clamp(y, -most.y, most.y) };
}

/** At another scale, with what lies under that point of the page staying there. */
export function zoomedAt(zoom: Zoom, wanted: number, point: Point, fit: Fit): Zoom {
  'worklet';
  const scale = clamp(wanted, 1, LARGEST_SCALE);
  const growth = scale / zoom.scale;
  const x = point.x - fit.page.width / 2;
  const y = point.y - fit.page.height / 2;
  return bounded({ scale, x: x - (x - zoom.x) * growth, y: y - (y - zoom.y) * growth }, fit);
}

/** The page to come to rest on. `position` counts pages: 1.3 is the second, with a strip of the third. */
export function pageAfter(position: number, velocity: number): number {
  'worklet';
  if (velocity < -FLICK) return Math.ceil(position);
  if (velocity > FLICK) return Math.floor(position);
  return Math.round(position);
}
