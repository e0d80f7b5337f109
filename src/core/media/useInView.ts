import { type RefObject, useEffect, useRef } from 'react';
import { Dimensions, type View } from 'react-native';
import { useOnScreenLeft } from '../navigation/useOnScreenLeft';
import { useLatest } from '../ui/useLatest';

const MEASURE_EVERY_MS = 100;
const ROUNDING = 1;

/** The number of points by which a view extends beyond the window. `Infinity` if no part of it is visible. */
function jut(x: number, y: number, width: number, height: number): number {
  const window = Dimensions.get('window');
  const across = Math.min(x + width, window.width) - Math.max(x, 0);
  const down = Math.min(y + height, window.height) - Math.max(y, 0);
  return across > 0 && down > 0 ? width - across + (height - down) : Infinity;
}

/**
 * Tells a player when to stop: when its frame, which takes the ref, leaves the `window` while it plays, and whenever
 * its `screen` gives way to another. Nothing is measured unless it plays.
 *
 *     const frame = useInView(status.playing, () => video.current?.pause());
 *
 * One that was started while partly outside plays until it is pushed further out. The app's going to the background is
 * no reason: sounds go on there, and the phone pauses videos by itself.
 */
export function useInView(isPlaying: boolean, onLeave: (left: 'window' | 'screen') => void): RefObject<View | null> {
  const frame = useRef<View>(null);
  const measuring = useRef<ReturnType<typeof setInterval>>(undefined);
  const leave = useLatest(onLeave);

  useOnScreenLeft(() => {
    clearInterval(measuring.current); // frozen, it would not hear that the player has stopped
    onLeave('screen');
  });

  useEffect(() => {
    if (!isPlaying) return;
    let allowed: number | undefined;
    const measure = () =>
      frame.current?.measureInWindow((...place) => {
        const outside = jut(...place);
        if (allowed === undefined || outside <= ROUNDING) allowed = outside;
        if (outside === Infinity || outside > allowed + ROUNDING) leave.current('window');
      });
    measure();
    measuring.current = setInterval(measure, MEASURE_EVERY_MS);
    return () => clearInterval(measuring.current);
  }, [isPlaying, leave]);

  return frame;
}
