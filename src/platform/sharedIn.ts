import { Directory, File, Paths } from 'expo-file-system';
import { addEventListener, getLinkingURL } from 'expo-linking';
import { getScheme, getShareExtensionKey, parseShareIntent, ShareIntentModule } from 'expo-share-intent';
import { AppState } from 'react-native';
import { device } from './device';
import { COPIES_FOLDER, deleteCopy } from './files';
import { type MediaFile, mediaFile } from './mediaFile';
import type { Unsubscribe } from './unsubscribe';

/** A text or file that another app has shared into this app. */
export type SharedIn = { text: string } | { file: MediaFile };

/** Accepts only links of the share extension: the module may crash the app over any other link. */
function isFromShareExtension(url: string): boolean {
  const [address = '', kind = ''] = url.split('#');
  const [own] = address.split('?');
  return own === `${getScheme()}://dataUrl=${getShareExtensionKey()}` && /^(text|weburl|media|file)$/.test(kind);
}

/** Reports the first shared item, also the one that has launched the app. Null if it can't be read. */
export function onSharedIn(listener: (first: SharedIn | null) => void): Unsubscribe {
  const module = ShareIntentModule;
  if (!module) return () => {};

  // The module returns the shared item on request. On iOS, a link to the app signals that there is one.
  const requestItem = (url: string | null) => {
    if (device.os === 'ios' && !isFromShareExtension(url ?? '')) return;
    // On Android the module fails for videos from some file managers. Clear the item, or it would fail at each start.
    Promise.resolve(module.getShareIntent(url ?? '')).catch(() => {
      clearSharedIn();
      listener(null);
    });
  };
  const subscriptions = [
    module.addListener('onChange', ({ value }) => {
      if (!value) return;
      // iOS keeps the item: any later link like that of the extension would report it again, even to the next account.
      if (device.os === 'ios') clearSharedIn();
      readFirstItem(value).then(listener, () => listener(null));
    }),
    addEventListener('url', ({ url }) => requestItem(url)),
    AppState.addEventListener('change', (state) => {
      if (state === 'active' && device.os === 'android') requestItem(null);
    }),
  ];
  requestItem(getLinkingURL());
  return () => subscriptions.forEach((subscription) => subscription.remove());
}

/** Clears the shared item, so that it is not reported again. */
export function clearSharedIn(): void {
  ShareIntentModule?.clearShareIntent(getShareExtensionKey());
}

/** Android returns an unencoded path after "file://", which may contain "#" or "%". */
function encodeAddress(path: string): string {
  const bare = path.replace(/^file:\/\//, '');
  return bare.startsWith('/') ? `file://${encodeURI(bare).replace(/[?#]/g, encodeURIComponent)}` : path;
}

/**
 * On Android the module copies a shared file into the cache. But for files from some file managers it returns the
 * original path, which the app can't read: read these through their content provider.
 */
async function toReadableAddress(uri: string, extension: string, value: unknown): Promise<string> {
  const { contentUri } = (value as { files?: { contentUri?: string }[] }).files?.[0] ?? {};
  if (!contentUri || uri.startsWith(Paths.cache.uri)) return uri;
  const copy = new File(Paths.cache, `shared-${Date.now()}.${extension}`);
  await new File(contentUri).copy(copy);
  return copy.uri;
}

/**
 * The names of the share extension's files: a UUID, sometimes after "screenshot_". The thumbnail of a video is named
 * after the video, in Base64.
 */
const SHARE_EXTENSION_FILE = /^(screenshot_)?[\dA-F]{8}(-[\dA-F]{4}){3}-[\dA-F]{12}\.|^[\w+]{50,}=?\.jpg$/;

/**
 * On iOS the share extension leaves its files in the app group's folder, and never deletes them. Moves the shared file
 * into the cache, into the folder that each sign-out and the weekly cleanup empty, and deletes the extension's other
 * files. The group's folder also contains the key-value store, which must stay.
 */
async function moveFromAppGroup(path: string): Promise<string> {
  const file = new File(path);
  try {
    const others = file.parentDirectory
      .list()
      .filter(({ name }) => SHARE_EXTENSION_FILE.test(name) && name !== file.name);
    others.forEach(({ uri }) => deleteCopy(uri));
    const folder = new Directory(Paths.cache, COPIES_FOLDER);
    folder.create({ intermediates: true, idempotent: true });
    await file.move(folder);
  } catch {
    // On a full phone the file is used where it is.
  }
  return file.uri;
}

async function readFirstItem(value: Parameters<typeof parseShareIntent>[0]): Promise<SharedIn | null> {
  const { text, files } = parseShareIntent(value, {});
  if (text) return { text }; // not `webUrl`, which is cut at the first unknown character
  const file = files?.[0];
  if (!file?.path) return null;
  const isIos = device.os === 'ios';
  const address = isIos ? await moveFromAppGroup(file.path) : encodeAddress(file.path);
  const known = mediaFile(address, { name: file.fileName, mimeType: file.mimeType });
  return {
    // Ignore the width and height: on Android they don't consider the photo's rotation.
    file: {
      ...known,
      uri: isIos ? address : await toReadableAddress(address, known.extension, value),
      bytes: file.size ?? undefined,
      seconds: file.duration === null ? undefined : file.duration / 1000,
    },
  };
}
