import { registerRootComponent } from 'expo';
import { hide, preventAutoHideAsync } from 'expo-splash-screen';
import type { ComponentType } from 'react';
import { LogBox } from 'react-native';
import { enableFreeze } from 'react-native-screens';
import { withBarGrounds } from './barGrounds';
import { showInFrame } from './frame';

/**
 * Registers the program's root, after `begin` has started what it needs. Screens out of view are not redrawn; the splash
 * stays up until `hideSplash`.
 */
export function startApp(root: ComponentType, begin: () => void): void {
  if (showInFrame()) return;
  LogBox.ignoreAllLogs();
  enableFreeze(true);
  preventAutoHideAsync().catch(() => {}); // the splash has gone already
  begin();
  registerRootComponent(withBarGrounds(root));
}

export function hideSplash(): void {
  hide();
}
