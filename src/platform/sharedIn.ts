import { addEventListener, getLinkingURL } from 'expo-linking';
import { getScheme, getShareExtensionKey, parseShareIntent, ShareIntentModule } from 'expo-share-intent';
import { AppState } from 'react-native';
import { device } from './device';
import { type MediaFile, mediaFile } from './mediaFile';
import type { Remove } from './remove';

/** One thing that another app handed to this one. */
export type SharedIn = { link: string } | { text: string } | { file: MediaFile };

/** Tells the first of what is shared, also what launched the app. */
export function onSharedIn(listener: (first: SharedIn) => void): Remove {
  const module = ShareIntentModule;
  if (!module) return () => {};

  // The module tells what it has when it is asked. On iOS a link to the app says that there is something.
  const ask = (url: string | null) => {
    if (device.os === 'android') module.getShareIntent('');
    else if (url?.startsWith(`${getScheme()}://dataUrl=`)) module.getShareIntent(url);
  };
  const subscriptions = [
    module.addListener('onChange', ({ value }) => {
      const first = firstOf(parseShareIntent(value, {}));
      if (first) listener(first);
    }),
    addEventListener('url', ({ url }) => ask(url)),
    AppState.addEventListener('change', (state) => {
      if (state === 'active' && device.os === 'android') ask(null);
    }),
  ];
  ask(getLinkingURL());
  return () => subscriptions.forEach((subscription) => subscription.remove());
}

/** Forgets what was shared, so that it is not told again. */
export function clearSharedIn(): void {
  ShareIntentModule?.clearShareIntent(getShareExtensionKey());
}

/** Android tells the bare path behind "file://", with a "#" or "%" that the file's name may have. */
function addressOf(path: string): string {
  const bare = path.replace(/^file:\/\//, '');
  if (!bare.startsWith('/')) return path;
  return `file://${device.os === 'android' ? encodeURI(bare).replace(/[?#]/g, encodeURIComponent) : bare}`;
}

function firstOf({ webUrl, text, files }: ReturnType<typeof parseShareIntent>): SharedIn | null {
  if (webUrl) return { link: webUrl };
  if (text) return { text };
  const file = files?.[0];
  if (!file?.path) return null;
  const uri = addressOf(file.path);
  return {
    file: {
      ...mediaFile(uri, { name: file.fileName, mimeType: file.mimeType }),
      bytes: file.size ?? undefined,
      width: file.width ?? undefined,
      height: file.height ?? undefined,
      seconds: file.duration === null ? undefined : file.duration / 1000,
    },
  };
}
