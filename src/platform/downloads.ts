import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { Platform, type TurboModule, TurboModuleRegistry } from 'react-native';
import { copyName } from './copyName';
import { fileCache } from './files';
import { requestSystemPermission, type Rationale } from './permissions';
import { shareFile } from './share';

export type Download = {
  /** The title of Android's notification. */
  description: string;
  /** iOS: true saves a picture or video to the photo library, false offers any file in the share sheet. */
  library: boolean;
  /** The reason for the storage permission, which only Android 9 and older need. */
  rationale?: Rationale;
};

/** The native module of react-native-blob-util. Its JavaScript would add 100 kB and isn't needed here. */
interface NativeDownloader extends TurboModule {
  getConstants(): { LegacyDownloadDir: string };
  fetchBlob(
    options: object,
    task: string,
    method: string,
    address: string,
    headers: object,
    body: string,
    onEnd: (failure: string | null) => void,
  ): void;
}

/** `offered`: the share sheet was open. The app can't know whether the user has saved the file. */
export type DownloadResult = 'saved' | 'refused' | 'offered';

/** Resolves when the download is complete. */
export async function download(
  address: string,
  { description, library, rationale }: Download,
): Promise<DownloadResult> {
  if (Platform.OS === 'android') return downloadPublicly(address, description, rationale);
  const uri = await fileCache.getOrDownload(address);
  if (library) return saveToLibrary(uri);
  await shareFile(uri);
  return 'offered';
}

let count = 0;

/** Downloads into the public Download folder. Android's download manager continues when the app is closed. */
async function downloadPublicly(
  address: string,
  description: string,
  rationale: Rationale | undefined,
): Promise<DownloadResult> {
  const title = copyName(address);
  if (!title) throw new Error('This address gives no file name.');
  const isAndroid10OrNewer = Number(Platform.Version) >= 29;
  if (!isAndroid10OrNewer && !(await requestSystemPermission('saving', rationale))) return 'refused';
  const downloader = TurboModuleRegistry.getEnforcing<NativeDownloader>('ReactNativeBlobUtil');
  const destination = isAndroid10OrNewer
    ? { storeInDownloads: true }
    : { path: `${downloader.getConstants().LegacyDownloadDir}/${title}` };
  const addAndroidDownloads = { useDownloadManager: true, notification: true, title, description, ...destination };
  await new Promise<void>((resolve, reject) =>
    downloader.fetchBlob({ addAndroidDownloads }, `download-${++count}`, 'GET', address, {}, '', (failure) =>
      failure ? reject(new Error(failure)) : resolve(),
    ),
  );
  return 'saved';
}

/** Saves a local file to the photo library, after asking for permission. */
export async function saveToLibrary(uri: string): Promise<'saved' | 'refused'> {
  if (!(await requestSystemPermission('saving'))) return 'refused';
  await saveToLibraryAsync(uri);
  return 'saved';
}
