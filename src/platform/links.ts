import { addEventListener, getInitialURL, openSettings, openURL } from 'expo-linking';
import { openBrowserAsync } from 'expo-web-browser';
import { openable } from './openable';
import { trackSystemWindow } from './systemWindow';
import type { Unsubscribe } from './unsubscribe';

/** The link that launched the app. On Android, the one that opened its current window. */
export function launchUrl(): Promise<string | null> {
  return getInitialURL();
}

/** Links that open while the app is running. */
export function onUrl(listener: (url: string) => void): Unsubscribe {
  const subscription = addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}

/** Opens a web page, a new mail or the dialler; any other address is refused. */
export async function openUrl(url: string): Promise<void> {
  await openURL(openable(url));
}

/** Opens a web page in the in-app browser. Resolves when the user closes it; on Android as soon as it opens. */
export async function openInApp(url: string): Promise<void> {
  await trackSystemWindow(
    openBrowserAsync(openable(url, ['http:', 'https:']), {
      dismissButtonStyle: 'done',
      enableBarCollapsing: true,
      readerMode: true,
    }),
  );
}

/** Opens the app's own page in the phone's settings. */
export function openAppSettings(): Promise<void> {
  return openSettings();
}
