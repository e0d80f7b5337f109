import { requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';
import { PermissionsAndroid, Platform } from 'react-native';
import blobUtil from 'react-native-blob-util';

import { copyName } from './cacheName';
import { fileCache } from './files';

export type Download = {
  /** In Android's notification. */
  description: string;
  /** iOS: into the photo library too, else only into the document folder. */
  library: boolean;
  /** Android 9 and older ask for the storage first. */
  rationale?: { title: string; message: string };
};

/** Ends when the file is there. */
export async function download(address: string, { description, library, rationale }: Download) {
  if (Platform.OS === 'android') return downloadPublicly(address, description, rationale);
  const uri = await fileCache.keep(address);
  return library ? saveToLibrary(uri) : 'saved';
}

/** Into the public Download folder, by Android's download manager: it goes on when the app is closed. */
async function downloadPublicly(address: string, description: string, rationale: Download['rationale']) {
  const title = copyName(address);
  if (!title) throw new Error('This address gives no file name.');
  const hasOwnPlace = Number(Platform.Version) >= 29;
  if (!hasOwnPlace) {
    const permission = PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE;
    const answer = await PermissionsAndroid.request(permission, rationale && { ...rationale, buttonPositive: 'OK' });
    if (answer !== PermissionsAndroid.RESULTS.GRANTED) return 'refused';
  }
  const place = hasOwnPlace ? { storeInDownloads: true } : { path: `${blobUtil.fs.dirs.LegacyDownloadDir}/${title}` };
  await blobUtil
    .config({ addAndroidDownloads: { useDownloadManager: true, notification: true, title, description, ...place } })
    .fetch('GET', address);
  return 'saved';
}

/** Puts a file of the phone into its photo library; asks first. */
export async function saveToLibrary(uri: string): Promise<'saved' | 'refused'> {
  const { granted } = await requestPermissionsAsync(true);
  if (!granted) return 'refused';
  await saveToLibraryAsync(uri);
  return 'saved';
}
