import { type RefObject, useEffect, useRef } from 'react';
import { Dimensions, type View } from 'react-native';
import { useOnScreenLeft } from '../navigation/useOnScreenLeft';
import { useLatest } from '../ui/useLatest';

const MEASURE_EVERY_MS = 100;
/** Measured positions are rounded: a change of one point doesn't count as scrolling. */
const ROUNDING = 1;

/** For so long after a change of the window's size, such as when the user turns the phone, views may still move. */
const RESIZE_MS = 500;

/** The number of points by which a view extends beyond the window. `Infinity` if no part of it is visible. */
function pointsOutside(x: number, y: number, width: number, height: number): number {
  const window = Dimensions.get('window');
  const across = Math.min(x + width, window.width) - Math.max(x, 0);
  const down = Math.min(y + height, window.height) - Math.max(y, 0);
  return across > 0 && down > 0 ? width - across + (height - down) : Infinity;
}

/**
 * Calls `onLeave` when a player must pause: with `window` when its view is scrolled out of the window while it plays,
 * and with `screen` when the user leaves its screen. Attach the returned ref to the player's view.
 *
 *     const viewRef = useInView(status.playing, () => video.current?.pause());
 *
 * A player that was started while partly outside the window plays until it is scrolled further out. `onLeave` isn't
 * called when the app goes to the background: sounds continue there, and the system pauses videos.
 */
export function useInView(isPlaying: boolean, onLeave: (left: 'window' | 'screen') => void): RefObject<View | null> {
  const viewRef = useRef<View>(null);
  const measuring = useRef<ReturnType<typeof setInterval>>(undefined);
  const latestOnLeave = useLatest(onLeave);

  useOnScreenLeft(() => {
    clearInterval(measuring.current); // a hidden screen is frozen: it doesn't re-render when the player stops
    onLeave('screen');
  });

  useEffect(() => {
    if (!isPlaying) return;
    /** How far the view may be outside the window. */
    let allowed: number | undefined;
    let wasOutside = false;
    let window = Dimensions.get('window');
    let resizedAt = -Infinity;
    const measure = () => {
      if (Dimensions.get('window') !== window) {
        window = Dimensions.get('window');
        resizedAt = Date.now();
        allowed = undefined;
      }
      if (Date.now() < resizedAt + RESIZE_MS) return;
      viewRef.current?.measureInWindow((...position) => {
        const outside = pointsOutside(...position);
        const isWhollyVisible = outside <= ROUNDING;
        const isInvisible = outside === Infinity;
        // The first position is always allowed: the player may have been started while partly outside.
        if (allowed === undefined || isWhollyVisible) allowed = outside;
        const isOutside = isInvisible || outside > allowed + ROUNDING;
        // A single measurement may belong to a new size of the window that `Dimensions` doesn't have yet.
        if (isOutside && wasOutside) latestOnLeave.current('window');
        wasOutside = isOutside;
      });
    };
    measure();
    measuring.current = setInterval(measure, MEASURE_EVERY_MS);
    return () => clearInterval(measuring.current);
  }, [isPlaying, latestOnLeave]);

  return viewRef;
}
