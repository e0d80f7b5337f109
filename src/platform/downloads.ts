import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { Platform } from 'react-native';
import blobUtil from 'react-native-blob-util';

import { copyName } from './cacheName';
import { fileCache } from './files';
import { askPermission, type Rationale } from './permissions';

export type Download = {
  /** In Android's notification. */
  description: string;
  /** iOS: into the photo library too, else only into the document folder. */
  library: boolean;
  /** Android 9 and older ask for the storage first. */
  rationale?: Rationale;
};

/** Ends when the file is there. */
export async function download(address: string, { description, library, rationale }: Download) {
  if (Platform.OS === 'android') return downloadPublicly(address, description, rationale);
  const uri = await fileCache.keep(address);
  return library ? saveToLibrary(uri) : 'saved';
}

/** Into the public Download folder, by Android's download manager: it goes on when the app is closed. */
async function downloadPublicly(address: string, description: string, rationale: Rationale | undefined) {
  const title = copyName(address);
  if (!title) throw new Error('This address gives no file name.');
  const hasOwnPlace = Number(Platform.Version) >= 29;
  if (!hasOwnPlace && !(await askPermission('saving', rationale))) return 'refused';
  const place = hasOwnPlace ? { storeInDownloads: true } : { path: `${blobUtil.fs.dirs.LegacyDownloadDir}/${title}` };
  await blobUtil
    .config({ addAndroidDownloads: { useDownloadManager: true, notification: true, title, description, ...place } })
    .fetch('GET', address);
  return 'saved';
}

/** Puts a file of the phone into its photo library; asks first. */
export async function saveToLibrary(uri: string): Promise<'saved' | 'refused'> {
  if (!(await askPermission('saving'))) return 'refused';
  await saveToLibraryAsync(uri);
  return 'saved';
}
