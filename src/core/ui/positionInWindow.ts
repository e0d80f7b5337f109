import type { View } from 'react-native';

/** React Native's types lack this method, and so do its views in Jest. */
type HostView = { getBoundingClientRect?(): { y: number; bottom: number } };

/** The distance of a view's top edge from the top of the window, measured at once. */
export const topInWindow = (view: View | null): number => (view as HostView | null)?.getBoundingClientRect?.().y ?? 0;

export const bottomInWindow = (view: View | null): number =>
  (view as HostView | null)?.getBoundingClientRect?.().bottom ?? 0;
