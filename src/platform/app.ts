import { registerRootComponent } from 'expo';
import { hide, preventAutoHideAsync } from 'expo-splash-screen';
import type { ComponentType } from 'react';
import { enableFreeze } from 'react-native-screens';
import { withBarBackgrounds } from './barBackgrounds';
import { showInFrame } from './frame';

/**
 * Calls `begin`, then registers the app's root component. Hidden screens are frozen and don't re-render. The splash
 * screen stays until `hideSplash`.
 */
export function startApp(root: ComponentType, begin: () => void): void {
  if (showInFrame()) return; // this page only holds the iframe in which the app starts
  enableFreeze(true);
  preventAutoHideAsync().catch(() => {}); // the splash screen is hidden already
  begin();
  registerRootComponent(withBarBackgrounds(root));
}

export function hideSplash(): void {
  hide();
}
