import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';
import { processColor } from 'react-native';
import { device } from './device';
import type { Unsubscribe } from './unsubscribe';

export type Bars = {
  icons?: 'dark' | 'light';
  statusBackground?: string;
  /**
   * Decides whether Android's buttons are dark or light. For a transparent bar, use the colour behind it: "#ffffff00".
   */
  navigationBackground?: string;
  hidden?: boolean;
};

let shown: Partial<Bars> = {};
const listeners = new Set<() => void>();

/** The background colours of the bars, which `barBackgrounds.tsx` draws. */
export const barBackgrounds = {
  get: () => shown,
  onChange(listener: () => void): Unsubscribe {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};

/** Whether a colour looks brighter than medium grey. The eye is most sensitive to green. */
function isLight(colour: string) {
  const argb = Number(processColor(colour));
  const [red, green, blue] = [(argb >> 16) & 255, (argb >> 8) & 255, argb & 255];
  return (299 * red! + 587 * green! + 114 * blue!) / 1000 > 128;
}

/** Applies a stack of settings: a later entry overrides the fields that it sets. */
export function showBars(stack: Bars[]): void {
  const lastValue = <Name extends keyof Bars>(name: Name, except?: Bars[Name]) =>
    stack.findLast((bars) => bars[name] !== undefined && bars[name] !== except)?.[name];
  const icons = lastValue('icons') ?? 'dark';
  StatusBar.setStyle(icons, true);
  StatusBar.setHidden(lastValue('hidden') ?? false, 'fade');
  if (device.os === 'android') {
    const background = lastValue('navigationBackground', 'transparent'); // which doesn't tell the colour behind the bar
    NavigationBar.setStyle(isLight(background ?? 'white') ? 'dark' : 'light');
  }
  shown = { statusBackground: lastValue('statusBackground'), navigationBackground: lastValue('navigationBackground') };
  listeners.forEach((listener) => listener());
}
