import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { Platform, type TurboModule, TurboModuleRegistry } from 'react-native';
import { copyName } from './cacheName';
import { fileCache } from './files';
import { requestSystemPermission, type Rationale } from './permissions';
import { shareFile } from './share';

export type Download = {
  /** In Android's notification. */
  description: string;
  /** iOS: a picture or a video goes into the photo library. Any other file is offered on a sheet that can save it. */
  library: boolean;
  /** Android 9 and older ask for the storage first. */
  rationale?: Rationale;
};

/** The native half of react-native-blob-util. The other weighs 100 kB, and this call needs nothing of it. */
interface Fetcher extends TurboModule {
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

/** `offered`: the user has closed the phone's sheet, and knows alone what became of the file. */
export type DownloadEnd = 'saved' | 'refused' | 'offered';

/** Ends when the file is there. */
export async function download(address: string, { description, library, rationale }: Download): Promise<DownloadEnd> {
  if (Platform.OS === 'android') return downloadPublicly(address, description, rationale);
  const uri = await fileCache.keep(address);
  if (library) return saveToLibrary(uri);
  await shareFile(uri);
  return 'offered';
}

let count = 0;

/** Into the public Download folder, by Android's download manager: it goes on when the app is closed. */
async function downloadPublicly(
  address: string,
  description: string,
  rationale: Rationale | undefined,
): Promise<DownloadEnd> {
  const title = copyName(address);
  if (!title) throw new Error('This address gives no file name.');
  const hasOwnPlace = Number(Platform.Version) >= 29;
  if (!hasOwnPlace && !(await requestSystemPermission('saving', rationale))) return 'refused';
  const fetcher = TurboModuleRegistry.getEnforcing<Fetcher>('ReactNativeBlobUtil');
  const place = hasOwnPlace
    ? { storeInDownloads: true }
    : { path: `${fetcher.getConstants().LegacyDownloadDir}/${title}` };
  const addAndroidDownloads = { useDownloadManager: true, notification: true, title, description, ...place };
  await new Promise<void>((resolve, reject) =>
    fetcher.fetchBlob({ addAndroidDownloads }, `download-${++count}`, 'GET', address, {}, '', (failure) =>
      failure ? reject(new Error(failure)) : resolve(),
    ),
  );
  return 'saved';
}

/** Puts a file of the phone into its photo library; asks first. */
export async function saveToLibrary(uri: string): Promise<'saved' | 'refused'> {
  if (!(await requestSystemPermission('saving'))) return 'refused';
  await saveToLibraryAsync(uri);
  return 'saved';
}
