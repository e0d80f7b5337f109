import { getDocumentAsync } from 'expo-document-picker';
import {
  type ImagePickerAsset,
  type ImagePickerResult,
  launchImageLibraryAsync,
  type MediaType,
  UIImagePickerPreferredAssetRepresentationMode,
  VideoExportPreset,
} from 'expo-image-picker';
import { AppState, Platform } from 'react-native';
import { copyToCache, deleteCopy, listCache } from './files';
import { type MediaFile, mediaFile } from './mediaFile';
import { videoThumbnail } from './mediaInfo';
import { reportSystemWindowClosed, trackSystemWindow } from './systemWindow';

export type PickOptions = {
  kind: 'image' | 'video' | 'all';
  quality?: number;
  maxSeconds?: number;
  /** The picker may crop the picture to a square. */
  square?: boolean;
};

const mediaTypes: Record<PickOptions['kind'], MediaType[]> = {
  image: ['images'],
  video: ['videos'],
  all: ['images', 'videos'],
};

/** Android's cropper leaves an extra copy in this folder. */
const listPickerFiles = () => (Platform.OS === 'android' ? listCache('ImagePicker') : []);

const nameOf = (uri: string) => uri.split('/').pop();

/** The editor on iOS trims videos of at most ten minutes, and always crops pictures to a square. */
const hasEditor = ({ kind, maxSeconds = 60, square }: PickOptions) =>
  Platform.OS !== 'ios' || (kind === 'video' ? maxSeconds <= 600 : kind === 'image' && !!square);

/** Runs once the user has chosen a file that is not on the phone yet. */
export type OnChosen = (name?: string) => void;

/** Most files are copied in this time. Then `onChosen` isn't called. */
const QUICK_COPY_MS = 300;
const PICKER_OPENS_MS = 1000;

let lastPick = 0;
/** The number of libraries that have closed on Android, but whose file is still being copied. */
let copyingCount = 0;
/** When the library was opened last. 0 once it has answered. */
let openedAt = 0;

/**
 * The library answers only when the chosen file has been copied, which takes minutes if the file is in a cloud.
 * Android pauses the app while the library is open, so the picker has closed when the app resumes. An iPhone reports
 * nothing: there `onChosen` runs while the library still covers the app.
 */
async function trackLibrary(open: () => Promise<ImagePickerResult>, onChosen: OnChosen): Promise<ImagePickerResult> {
  // A double tap: the iPhone would answer only the second call, and the first form would wait for its file forever.
  if (Platform.OS === 'ios' && Date.now() - openedAt < PICKER_OPENS_MS) return { canceled: true, assets: null };
  openedAt = Date.now();
  const wasCopying = copyingCount > 0;
  let hasOpened = false;
  let closedAt = 0;
  let timer = setTimeout(onChosen, PICKER_OPENS_MS);
  const subscription = AppState.addEventListener('change', (state) => {
    hasOpened = true;
    clearTimeout(timer);
    if (state !== 'active') return;
    if (Platform.OS === 'android') {
      if (!closedAt) copyingCount++;
      closedAt = Date.now();
    }
    timer = setTimeout(onChosen, QUICK_COPY_MS); // not at once: Android's cropper may open next
  });
  try {
    const answer = await open();
    // While Android copies an earlier file, it answers the next call as cancelled without opening. A second call opens.
    return answer.canceled && wasCopying && !hasOpened ? await open() : answer;
  } finally {
    openedAt = 0;
    if (closedAt) copyingCount--;
    clearTimeout(timer);
    subscription.remove();
    reportSystemWindowClosed(closedAt ? Date.now() - closedAt : 0);
  }
}

/** Picks a picture, which the user may crop, or a video with its thumbnail. Rejects if the video is too long. */
export async function pickMedia(options: PickOptions, onChosen: OnChosen = () => {}): Promise<MediaFile | null> {
  const { kind, quality = 1, maxSeconds = 60 } = options;
  const allowsEditing = hasEditor(options);
  const pick = ++lastPick;
  const isAlone = copyingCount === 0;
  const earlierFiles = listPickerFiles();
  const askedAt = Date.now();
  const { assets } = await trackLibrary(
    () =>
      launchImageLibraryAsync({
        mediaTypes: mediaTypes[kind],
        allowsEditing,
        // Convert to JPEG and H.264: many phones and browsers can't show HEIC and HEVC. The editor has its own option.
        preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
        videoExportPreset: allowsEditing ? VideoExportPreset.H264_1920x1080 : VideoExportPreset.Passthrough,
        shouldDownloadFromNetwork: true, // iOS: needed for videos in iCloud if the app may read the library
        quality,
        videoMaxDuration: maxSeconds === Infinity ? 0 : maxSeconds, // 0: any length
      }),
    onChosen,
  );
  const asset = assets?.[0];
  if (!asset) return null;
  // If another pick ran at the same time, its file may be among the copies. Then the weekly cleanup deletes the rest.
  if (isAlone && pick === lastPick) {
    const needed = new Set([...earlierFiles, asset.uri].map(nameOf));
    for (const copy of listPickerFiles()) if (!needed.has(nameOf(copy))) deleteCopy(copy);
  }

  const { uri, width, height, fileSize: bytes } = asset;
  const file = { ...mediaFile(uri, { name: asset.fileName, mimeType: asset.mimeType }), width, height, bytes, askedAt };
  if (asset.type !== 'video') return file;

  const seconds = secondsOf(asset);
  if (seconds > maxSeconds + 1) throw new Error(`The video is longer than ${maxSeconds} seconds.`);
  return { ...file, seconds, thumbnail: await videoThumbnail(uri).catch(() => undefined) }; // the thumbnail is optional
}

/** Phones report milliseconds, browsers seconds. */
function secondsOf({ duration }: ImagePickerAsset): number {
  return (duration ?? 0) / (Platform.OS === 'web' ? 1 : 1000);
}

/** Picks a file from the phone, another app or a cloud. */
export async function pickFile(
  type: 'audio/*' | 'image/gif' | '*/*',
  onChosen: OnChosen = () => {},
): Promise<MediaFile | null> {
  // Android's picker would copy the file on the main thread, and the app would freeze until a cloud has delivered it.
  const copyToCacheDirectory = Platform.OS !== 'android';
  const { assets } = await trackSystemWindow(getDocumentAsync({ type, copyToCacheDirectory })).catch((failure) => {
    if (failure.code === 'ERR_PICKING_IN_PROGRESS') return { assets: null }; // a double tap: the picker is open already
    throw failure;
  });
  const asset = assets?.[0];
  if (!asset) return null;
  const file = { ...mediaFile(asset.uri, asset), bytes: asset.size };
  if (copyToCacheDirectory) return file;
  onChosen(file.name);
  return { ...file, uri: await copyToCache(file.uri, file.extension) };
}
