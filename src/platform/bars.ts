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

function isLight(colour: string) {
  const value = Number(processColor(colour));
  return 299 * ((value >> 16) & 255) + 587 * ((value >> 8) & 255) + 114 * (value & 255) > 128_000;
}

/** Applies a stack of settings: a later entry overrides the fields that it sets. */
export function showBars(stack: Bars[]): void {
  const last = <Name extends keyof Bars>(name: Name, except?: Bars[Name]) =>
    stack.findLast((bars) => bars[name] !== undefined && bars[name] !== except)?.[name];
  const icons = last('icons') ?? 'dark';
  StatusBar.setStyle(icons, true);
  StatusBar.setHidden(last('hidden') ?? false, 'fade');
  if (device.os === 'android') {
    const background = last('navigationBackground', 'transparent');
    NavigationBar.setStyle(isLight(background ?? 'white') ? 'dark' : 'light');
  }
  shown = { statusBackground: last('statusBackground'), navigationBackground: last('navigationBackground') };
  listeners.forEach((listener) => listener());
}
