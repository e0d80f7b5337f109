import { registerRootComponent } from 'expo';
import { useFonts } from 'expo-font';
import { hide, preventAutoHideAsync } from 'expo-splash-screen';
import type { ComponentType } from 'react';
import { LogBox } from 'react-native';
import { enableFreeze } from 'react-native-screens';
import { withBarGrounds } from './barGrounds';
import { showInFrame } from './frame';

/** Registers the program's root. Screens out of view are not redrawn; the splash stays up until `hideSplash`. */
export function startApp(root: ComponentType): void {
  if (showInFrame()) return;
  LogBox.ignoreAllLogs();
  enableFreeze(true);
  preventAutoHideAsync().catch(() => {}); // the splash has gone already
  registerRootComponent(withBarGrounds(root));
}

export function hideSplash(): void {
  hide();
}

/** True once the families can be drawn. Files that can't be read don't hold the app back: it shows the system's font. */
export function useFontFiles(fonts: Record<string, number>): boolean {
  const [loaded, failure] = useFonts(fonts);
  return loaded || failure !== null;
}
