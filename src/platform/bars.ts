import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';
import { device } from './device';
import type { Remove } from './remove';

export type Bars = {
  icons?: 'dark' | 'light';
  statusBackground?: string;
  navigationBackground?: string;
  hidden?: boolean;
};

let shown: Partial<Bars> = {};
const listeners = new Set<() => void>();

/** The colours behind the bars, for whoever draws them. */
export const grounds = {
  get: () => shown,
  onChange(listener: () => void): Remove {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};

/** Each later one covers those before it in whatever it gives. */
export function showBars(stack: Bars[]): void {
  const last = <Name extends keyof Bars>(name: Name) => stack.findLast((bars) => bars[name] !== undefined)?.[name];
  const icons = last('icons') ?? 'dark';
  StatusBar.setStyle(icons, true);
  StatusBar.setHidden(last('hidden') ?? false, 'fade');
  if (device.os === 'android') NavigationBar.setStyle(icons);
  shown = { statusBackground: last('statusBackground'), navigationBackground: last('navigationBackground') };
  listeners.forEach((listener) => listener());
}
