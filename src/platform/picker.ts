import { getDocumentAsync } from 'expo-document-picker';
import {
  type ImagePickerAsset,
  type MediaType,
  launchImageLibraryAsync,
  UIImagePickerPreferredAssetRepresentationMode,
  VideoExportPreset,
} from 'expo-image-picker';
import { Platform } from 'react-native';

import { latestWins } from '@/async/latestWins';
import { copyIn, deleteCopy, listCache } from './files';
import { type MediaFile, mediaFile } from './mediaFile';
import { videoStill } from './mediaInfo';
import { trackSystemWindow } from './systemWindow';

export type PickOptions = {
  kind: 'image' | 'video' | 'all';
  quality?: number;
  maxSeconds?: number;
  /** The picture may be cut square. */
  square?: boolean;
};

const mediaTypes: Record<PickOptions['kind'], MediaType[]> = {
  image: ['images'],
  video: ['videos'],
  all: ['images', 'videos'],
};

/** Android's cropper leaves a copy of its own here and tells nobody of it. There, one pick runs at a time. */
const pickersFiles = () => (Platform.OS === 'android' ? listCache('ImagePicker') : []);

const nameOf = (uri: string) => uri.split('/').pop();

/** The editor of iOS trims videos of up to ten minutes, and lets no picture through that it has not cut square. */
const hasEditor = ({ kind, maxSeconds = 60, square }: PickOptions) =>
  Platform.OS !== 'ios' || (kind === 'video' ? maxSeconds <= 600 : kind === 'image' && !!square);

/** One picture, cropped when the user crops, or one video with its still. A longer video than asked for is refused. */
export async function pickMedia(options: PickOptions): Promise<MediaFile | null> {
  const { kind, quality = 1, maxSeconds = 60 } = options;
  const allowsEditing = hasEditor(options);
  const earlier = pickersFiles();
  const askedAt = Date.now();
  const { assets } = await trackSystemWindow(
    launchImageLibraryAsync({
      mediaTypes: mediaTypes[kind],
      allowsEditing,
      // JPEG and H.264: many phones and browsers know no HEIC and HEVC. The editor of iOS has a switch of its own.
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
      videoExportPreset: allowsEditing ? VideoExportPreset.H264_1920x1080 : VideoExportPreset.Passthrough,
      shouldDownloadFromNetwork: true, // or an iPhone that may read the photos hands over no film from iCloud
      quality,
      videoMaxDuration: maxSeconds === Infinity ? 0 : maxSeconds, // 0 = any length
    }),
  );
  const asset = assets?.[0];
  if (!asset) return null;
  const needed = new Set([...earlier, asset.uri].map(nameOf));
  for (const copy of pickersFiles()) if (!needed.has(nameOf(copy))) deleteCopy(copy);

  const { uri, width, height, fileSize: bytes } = asset;
  const file = { ...mediaFile(uri, { name: asset.fileName, mimeType: asset.mimeType }), width, height, bytes, askedAt };
  if (asset.type !== 'video') return file;

  const seconds = secondsOf(asset);
  if (seconds > maxSeconds + 1) throw new Error(`The video is longer than ${maxSeconds} seconds.`);
  return { ...file, seconds, still: await videoStill(uri).catch(() => undefined) }; // it can be sent without one
}

/** Phones tell milliseconds, browsers seconds. */
function secondsOf({ duration }: ImagePickerAsset): number {
  return (duration ?? 0) / (Platform.OS === 'web' ? 1 : 1000);
}

const chosen = latestWins();

/** One file of any place of the phone; null also for one that came from a cloud after another was chosen. */
export async function pickFile(type: 'audio/*' | 'image/gif' | '*/*'): Promise<MediaFile | null> {
  // Android's part would copy it on the thread that draws: while one came from a cloud, the app stood still.
  const copyToCacheDirectory = Platform.OS !== 'android';
  const { assets } = await trackSystemWindow(getDocumentAsync({ type, copyToCacheDirectory }));
  const asset = assets?.[0];
  if (!asset) return null;
  const isNews = chosen();
  const file = { ...mediaFile(asset.uri, asset), bytes: asset.size };
  if (!copyToCacheDirectory) file.uri = await copyIn(file.uri, file.extension);
  return isNews() ? file : null;
}
