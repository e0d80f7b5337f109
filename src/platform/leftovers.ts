import { Directory, File, Paths } from 'expo-file-system';

import { device } from './device';
import { COPIES } from './files';
import { asideStore } from './keyValueStore';
import { whenIdle } from './locationMetadata';
import { findStored } from './unsentFiles';
import { usedCopies } from './usedCopies';

/**
 * Where the libraries leave what they pick, record, film and make smaller. The last one holds more than that: an iPhone's
 * folder for what may go at any time, and Android's cache itself.
 */
const folders =
  device.os === 'ios'
    ? [COPIES, 'ImagePicker', 'DocumentPicker', 'ExpoAudio', 'Camera', 'VideoThumbnails', 'thumbnails', '../../tmp']
    : [COPIES, 'ImagePicker', 'DocumentPicker', 'Audio', 'Camera', 'VideoThumbnails', 'thumbnails', '.'];

const WEEK_MS = 7 * 24 * 60 * 60_000;
const KEY = 'leftovers';

type Seen = { at: number; places: string[] };

/** The app's own fonts, which Android reads from there at each start. A full phone has no room for new copies. */
const FONT = /^ExponentAsset-/;

/** Without a `File` for each: they are dear, and may be thousands. */
function entriesIn(place: string) {
  const folder = new Directory(Paths.cache, place);
  return folder.exists ? folder.listAsRecords() : [];
}

/** Android gives what is shared in the name that it had the last time: its date tells. */
function remove(uri: string) {
  const file = new File(uri);
  if (Date.now() - (file.modificationTime ?? 0) > WEEK_MS) file.delete();
}

/**
 * Once a week, deletes what lay there a week ago already, and no stored value names. By its names: an iPhone gives a copy
 * the date of its original. Whatever this run has made stays.
 */
export async function sweepLeftovers(): Promise<void> {
  const { at, places } = JSON.parse(asideStore.text(KEY) ?? '{"at":0,"places":[]}') as Seen;
  if (Math.abs(Date.now() - at) < WEEK_MS) return;
  asideStore.delete(KEY); // it would name them all
  const old = new Set(places);
  const isStored = findStored();
  const left: string[] = [];
  for (const folder of folders) {
    for (const { uri, isDirectory } of entriesIn(folder)) {
      if (isDirectory && folder !== COPIES) continue;
      const name = decodeURIComponent(uri.replace(/\/$/, '').split('/').at(-1)!);
      const place = `${folder}/${name}`;
      if (FONT.test(name)) continue;
      if (!old.has(place) || usedCopies.has(name) || isStored(name)) {
        left.push(place);
        continue;
      }
      try {
        if (isDirectory) new Directory(uri).delete();
        else remove(uri);
      } catch {
        // The next time.
      }
      await whenIdle(); // not before: they may begin to use it
    }
  }
  usedCopies.clear();
  asideStore.set(KEY, JSON.stringify({ at: Date.now(), places: left } satisfies Seen));
}
