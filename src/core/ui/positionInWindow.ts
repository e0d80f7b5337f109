import { Dimensions, type View } from 'react-native';

/** React Native's types lack this method, and so do its views in Jest. */
type HostView = { getBoundingClientRect?(): { y: number; bottom: number } };

/** The distance of a view's top edge from the top of the window, measured at once. */
export const topInWindow = (view: View | null): number => (view as HostView | null)?.getBoundingClientRect?.().y ?? 0;

export const bottomInWindow = (view: View | null): number =>
  (view as HostView | null)?.getBoundingClientRect?.().bottom ?? 0;

/** The top of the screen, which a header may cover. */
const HEADER_HEIGHT = 150;

export type Position = 'aboveScreen' | 'onScreen' | 'belowScreen';

export function positionOf(y: number): Position {
  if (y >= Dimensions.get('window').height) return 'belowScreen';
  return y > HEADER_HEIGHT ? 'onScreen' : 'aboveScreen';
}
