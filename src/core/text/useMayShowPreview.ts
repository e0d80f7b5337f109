import { useNavigation } from '@react-navigation/native';
import { type RefObject, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { useOnScreenLeft } from '../navigation/useOnScreenLeft';
import { isScreenUntouched, noteLayoutShift } from '../ui/doubleTapGuard';
import { type Position, positionOf } from '../ui/positionInWindow';

const CHECK_INTERVAL_MS = 500;

/** What the user sees of the row at the moment when its preview could appear. */
type RowState =
  /** The row has just mounted, so the user hasn't seen it yet. */
  | 'new'
  /** The opinion has its own screen, which the user hasn't touched yet. */
  | 'untouched'
  /** Another screen covers this one. */
  | 'covered'
  /** The user may be reading the row, or about to tap it. */
  | 'inUse';

/** A preview moves the rows below it. If it is above the screen, it moves all visible rows. */
function mayAppear(position: Position, row: RowState): boolean {
  if (position === 'belowScreen') return true;
  if (position === 'onScreen') return row !== 'inUse';
  return row === 'untouched';
}

/**
 * For each screen, the texts that are shown without a preview. A list unmounts rows that are far away. When they
 * re-mount, they must have the same height as before.
 */
const textsWithoutPreview = new WeakMap<object, Set<string>>();

/**
 * Whether a preview may be shown. A preview that loads after its text was rendered would move the rows that the user is
 * reading or about to tap. So it stays hidden until `mayAppear` allows it, and is then shown for good.
 *
 * `placeholder`: the empty view that is rendered instead of a hidden preview. `isOpened`: the opinion has its own screen.
 */
export function useMayShowPreview(
  text: string,
  isLoaded: boolean,
  placeholder: RefObject<View | null>,
  isOpened?: boolean,
) {
  const screen = useNavigation();
  const [mayShow, setMayShow] = useState(() => isLoaded && !textsWithoutPreview.get(screen)?.has(text));
  const isWaiting = isLoaded && !mayShow;
  const isNewRow = useRef(isLoaded);
  const lastPosition = useRef<Position>('aboveScreen'); // a covered screen can't be measured

  useEffect(() => {
    const texts = textsWithoutPreview.get(screen) ?? new Set();
    if (mayShow) texts.delete(text);
    else textsWithoutPreview.set(screen, texts.add(text));
  }, [screen, text, mayShow]);

  useOnScreenLeft(() => {
    if (isWaiting && mayAppear(lastPosition.current, 'covered')) setMayShow(true);
  });

  useEffect(() => {
    if (!isWaiting) return;
    function rowState(): RowState {
      if (isNewRow.current) return 'new';
      return isOpened && isScreenUntouched() ? 'untouched' : 'inUse';
    }
    const check = () =>
      placeholder.current?.measureInWindow((_x, y) => {
        const position = positionOf(y);
        const isAllowed = mayAppear(position, rowState());
        lastPosition.current = position;
        isNewRow.current = false;
        if (!isAllowed) return;
        if (position !== 'belowScreen') noteLayoutShift();
        setMayShow(true);
      });
    check();
    const interval = setInterval(check, CHECK_INTERVAL_MS);
    return () => clearInterval(interval);
  }, [isWaiting, placeholder, isOpened]);

  return mayShow;
}
