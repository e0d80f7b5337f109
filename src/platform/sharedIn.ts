import { File, Paths } from 'expo-file-system';
import { addEventListener, getLinkingURL } from 'expo-linking';
import { getScheme, getShareExtensionKey, parseShareIntent, ShareIntentModule } from 'expo-share-intent';
import { AppState } from 'react-native';
import { device } from './device';
import { type MediaFile, mediaFile } from './mediaFile';
import type { Unsubscribe } from './unsubscribe';

/** One thing that another app handed to this one. */
export type SharedIn = { text: string } | { file: MediaFile };

/** The share extension's own links: over any other the module may end the app. */
function isFromExtension(url: string): boolean {
  const [address = '', kind = ''] = url.split('#');
  const [own] = address.split('?');
  return own === `${getScheme()}://dataUrl=${getShareExtensionKey()}` && /^(text|weburl|media|file)$/.test(kind);
}

/** Tells the first of what is shared, also what launched the app; null when it can't be read. */
export function onSharedIn(listener: (first: SharedIn | null) => void): Unsubscribe {
  const module = ShareIntentModule;
  if (!module) return () => {};

  // The module tells what it has when it is asked. On iOS a link to the app says that there is something.
  const ask = (url: string | null) => {
    if (device.os === 'ios' && !isFromExtension(url ?? '')) return;
    // Android's part fails over a video from the phone's own file manager, and would at each opening.
    Promise.resolve(module.getShareIntent(url ?? '')).catch(() => {
      clearSharedIn();
      listener(null);
    });
  };
  const subscriptions = [
    module.addListener('onChange', ({ value }) => {
      if (value) firstOf(value).then(listener, () => listener(null)); // iOS tells nothing of what was cleared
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

/**
 * Android's part copies a file into the cache, but of one from the phone's own file manager it tells the path, which the
 * app may not read. Its provider hands it over.
 */
async function readable(uri: string, extension: string, value: unknown): Promise<string> {
  const { contentUri } = (value as { files?: { contentUri?: string }[] }).files?.[0] ?? {};
  if (!contentUri || uri.startsWith(Paths.cache.uri)) return uri;
  const copy = new File(Paths.cache, `shared-${Date.now()}.${extension}`);
  await new File(contentUri).copy(copy);
  return copy.uri;
}

async function firstOf(value: Parameters<typeof parseShareIntent>[0]): Promise<SharedIn | null> {
  const { text, files } = parseShareIntent(value, {});
  if (text) return { text }; // not its `webUrl`, which ends at the first sign that it doesn't know
  const file = files?.[0];
  if (!file?.path) return null;
  const address = addressOf(file.path);
  const known = mediaFile(address, { name: file.fileName, mimeType: file.mimeType });
  return {
    // Without its width and height: Android's part tells them as a photo is stored, before it is turned.
    file: {
      ...known,
      uri: await readable(address, known.extension, value),
      bytes: file.size ?? undefined,
      seconds: file.duration === null ? undefined : file.duration / 1000,
    },
  };
}
