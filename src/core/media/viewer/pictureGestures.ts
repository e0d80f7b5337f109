import { Gesture } from 'react-native-gesture-handler';
import { Easing, type SharedValue, withDecay, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { SLIDE_MS } from '../../theme/motion';
import {
  bounded,
  clamp,
  CLOSE_SCALE,
  type Fit,
  leeway,
  pageAfter,
  type Point,
  WHOLE,
  type Zoom,
  zoomedAt,
} from './zoom';

export type SharedZoom = { [Key in keyof Zoom]: SharedValue<number> };

/** The row of pages that a picture stands in. */
export type Pages = {
  count: number;
  /** Counts pages, with a fraction while two are in sight. */
  position: SharedValue<number>;
  onTurn: (index: number) => void;
};

export function glide(target: number): number {
  'worklet';
  return withTiming(target, { duration: SLIDE_MS, easing: Easing.out(Easing.cubic) });
}

function read({ scale, x, y }: SharedZoom): Zoom {
  'worklet';
  return { scale: scale.get(), x: x.get(), y: y.get() };
}

function write(zoom: SharedZoom, { scale, x, y }: Zoom) {
  'worklet';
  zoom.scale.set(scale);
  zoom.x.set(x);
  zoom.y.set(y);
}

export function glideTo(zoom: SharedZoom, { scale, x, y }: Zoom) {
  'worklet';
  write(zoom, { scale: glide(scale), x: glide(x), y: glide(y) });
}

/** From the whole picture close to that point, and from any zoom back. */
export function toggleZoom(zoom: SharedZoom, point: Point, fit: Fit) {
  'worklet';
  glideTo(zoom, zoom.scale.get() > 1 ? WHOLE : zoomedAt(WHOLE, CLOSE_SCALE, point, fit));
}

/** Two fingers and a double tap zoom. One finger moves the picture, and past its edge the pages. */
export function pictureGestures(zoom: SharedZoom, fit: Fit, index: number, { count, position, onTurn }: Pages) {
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .maxDistance(24)
    .onEnd((tap, isDone) => {
      'worklet';
      if (isDone) toggleZoom(zoom, tap, fit);
    });

  const pinch = Gesture.Pinch().onChange(({ scaleChange, focalX, focalY, numberOfPointers }) => {
    'worklet';
    if (numberOfPointers < 2) return; // the focus has jumped to the finger that is left
    write(zoom, zoomedAt(read(zoom), zoom.scale.get() * scaleChange, { x: focalX, y: focalY }, fit));
  });

  const pan = Gesture.Pan()
    .averageTouches(true)
    .onChange(({ changeX, changeY, numberOfPointers }) => {
      'worklet';
      const { scale, x, y } = read(zoom);
      const wanted = x + changeX + (index - position.get()) * fit.page.width;
      const moved = bounded({ scale, x: wanted, y: y + changeY }, fit);
      if (scale > 1) write(zoom, moved);
      const beyond = numberOfPointers > 1 ? 0 : (wanted - moved.x) / fit.page.width;
      position.set(clamp(index - beyond, 0, count - 1));
    })
    .onEnd(({ velocityX, velocityY }) => {
      'worklet';
      if (position.get() === index) {
        const most = leeway(zoom.scale.get(), fit);
        if (most.x > 0) zoom.x.set(withDecay({ velocity: velocityX, clamp: [-most.x, most.x] }));
        if (most.y > 0) zoom.y.set(withDecay({ velocity: velocityY, clamp: [-most.y, most.y] }));
      }
      const next = pageAfter(position.get(), velocityX);
      position.set(glide(next));
      scheduleOnRN(onTurn, next);
    });

  return Gesture.Simultaneous(doubleTap, pinch, pan);
}
