import { getDocumentAsync } from 'expo-document-picker';
import {
  type ImagePickerAsset,
  type MediaType,
  launchImageLibraryAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';
import { Platform } from 'react-native';

import { deleteCopy, listCache } from './files';
import { type MediaFile, mediaFile } from './mediaFile';
import { videoStill } from './mediaInfo';

export type PickOptions = {
  kind: 'image' | 'video' | 'all';
  quality?: number;
  maxSeconds?: number;
};

const mediaTypes: Record<PickOptions['kind'], MediaType[]> = {
  image: ['images'],
  video: ['videos'],
  all: ['images', 'videos'],
};

/** Android's cropper leaves a copy of its own here and tells nobody of it. There, one pick runs at a time. */
const pickersFiles = () => (Platform.OS === 'android' ? listCache('ImagePicker') : []);

const nameOf = (uri: string) => uri.split('/').pop();

/** One picture, cropped when the user crops, or one video with its still. A longer video than asked for is refused. */
export async function pickMedia({ kind, quality = 1, maxSeconds = 60 }: PickOptions): Promise<MediaFile | null> {
  const earlier = pickersFiles();
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: mediaTypes[kind],
    // The editor of iOS trims videos, but lets no picture through that it has not cut square.
    allowsEditing: kind === 'video' || Platform.OS !== 'ios',
    preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible, // JPEG, not HEIC
    quality,
    videoMaxDuration: maxSeconds === Infinity ? 0 : maxSeconds, // 0 = any length
  });
  const asset = assets?.[0];
  if (!asset) return null;
  const needed = new Set([...earlier, asset.uri].map(nameOf));
  for (const copy of pickersFiles()) if (!needed.has(nameOf(copy))) deleteCopy(copy);

  const { uri, width, height, fileSize: bytes } = asset;
  const file = { ...mediaFile(uri, { name: asset.fileName, mimeType: asset.mimeType }), width, height, bytes };
  if (asset.type !== 'video') return file;

  const seconds = secondsOf(asset);
  if (seconds > maxSeconds + 1) throw new Error(`The video is longer than ${maxSeconds} seconds.`);
  return { ...file, seconds, still: await videoStill(uri) };
}

/** Phones tell milliseconds, browsers seconds. */
function secondsOf({ duration }: ImagePickerAsset): number {
  return (duration ?? 0) / (Platform.OS === 'web' ? 1 : 1000);
}

/** One file of any place of the phone. */
export async function pickFile(type: 'audio/*' | 'image/gif' | '*/*'): Promise<MediaFile | null> {
  const { assets } = await getDocumentAsync({ type });
  const asset = assets?.[0];
  return asset ? { ...mediaFile(asset.uri, asset), bytes: asset.size } : null;
}
